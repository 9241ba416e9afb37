#!/usr/bin/env bash
# The faces of a button are one drawing in several colours. Run this after a change to a drawing: it writes the others.
set -euo pipefail
cd "$(dirname "$0")/../Client/Resources"

declare -A colors=(
    [light]=EEEEEE [hover]=FF5C38 [pressed]=C8452A
    [checked]=FF5C38 [checked-hover]=FF8C70
    [fan]=FF00A0 [fan-hover]=FF66C6 [fan-pressed]=B80073
)

# Drawing, then the faces beside it.
while read -r drawing faces; do
    for face in $faces; do
        sed -E "s/#(EEEEEE|75757F|FF5C38|4A4A54)/#${colors[${face#*:}]}/g" "$drawing.svg" > "$(dirname "$drawing")/${face%:*}.svg"
    done
done <<'END'
DialogueEdit/icon_close_default            icon_close_hover:hover icon_close_click:pressed
DialogueEdit/icon_more_left_default        icon_more_left_hover:hover icon_more_left_click:pressed
DialogueEdit/icon_more_right_default       icon_more_right_hover:hover icon_more_right_click:pressed
DialogueEdit/btn_preview_normal            btn_preview_hover:hover btn_preview_click:pressed
DialogueEdit/btn_restore_normal            btn_restore_hover:hover btn_restore_click:pressed
DialogueEdit/btn_backtotop_normal          btn_backtotop_hover:hover btn_backtotop_click:pressed
DialogueEdit/btn_view_image_normal         btn_view_image_hover:hover btn_view_image_click:pressed
DialogueEdit/btn_ReEdit_normal             btn_ReEdit_hover:hover btn_ReEdit_click:pressed
DialogueEdit/icon_left_default             icon_left_hover:checked-hover icon_left_click:checked
DialogueEdit/icon_center_default           icon_center_hover:checked-hover icon_center_click:checked
DialogueEdit/icon_right_default            icon_right_hover:checked-hover icon_right_click:checked
DialogueEdit/icon_pickWhite_default        icon_pickWhite_hover:checked-hover icon_pickWhite_click:checked
DialogueEdit/icon_pickOrange_default       icon_pickOrange_hover:checked-hover icon_pickOrange_click:checked
DialogueEdit/icon_pickBlack_default        icon_pickBlack_hover:checked-hover icon_pickBlack_click:checked
DialogueEdit/icon_shadeless_default        icon_shadeless_hover:checked-hover icon_shadeless_click:checked
DialogueEdit/icon_shadowy_default          icon_shadowy_hover:checked-hover icon_shadowy_click:checked
DialogueEdit/icon_view_image_normal        icon_view_image_hover:hover
DialogueEdit/icon_ReEdit_normal            icon_ReEdit_hover:hover
mainwindow/SysBtn/sub_wnd_outside_close_normal sub_wnd_outside_close_hover:hover sub_wnd_outside_close_down:pressed
ctrl_btn2/btn_play_normal   btn_play_hover:hover btn_play_down:pressed zuvi_btn_play_hover:fan zuvi_btn_play_click:fan-pressed
ctrl_btn2/btn_pause_normal  btn_pause_hover:hover btn_pause_down:pressed zuvi_btn_pause_hover:fan zuvi_btn_pause_down:fan-pressed
ctrl_btn2/btn_stop_normal   btn_stop_hover:hover btn_stop_click:pressed
ctrl_btn2/btn_stop_normal   zuvi_btn_stop_nor:light zuvi_btn_stop_hover:fan zuvi_btn_stop_click:fan-pressed
ctrl_btn2/btn_next_normal   btn_next_hover:hover btn_next_down:pressed
ctrlbar_btn/btn_Loop_close_normal  btn_Loop_close_hover:hover btn_Loop_close_clicked:pressed
ctrlbar_btn/btn_Loop_close_normal  btn_Loop_open_normal:checked btn_Loop_open_hover:checked-hover btn_Loop_open_clicked:pressed
ctrlbar_btn/btn_volume2_normal     btn_volume2_hover:hover btn_volume2_click:pressed
ctrlbar_btn/btn_volume2_normal     zuvi_btn_volume_hover:fan zuvi_btn_volume_click:fan-pressed
ctrlbar_btn/btn_mute2_normal       btn_mute2_hover:hover btn_mute2_click:pressed
ctrlbar_btn/btn_mute2_normal       zuvi_btn_mute_hover:fan zuvi_btn_mute_click:fan-pressed
ctrlbar_btn/fullscreen_normal_big  fullscreen_hover_big:hover fullscreen_down_big:pressed
ctrlbar_btn/fullscreen_normal_big  zuvi_fullscreen_hover:fan zuvi_fullscreen_click:fan-pressed
ctrlbar_btn/fullscreen_selected_normal_big  fullscreen_selected_hover_big:hover fullscreen_selected_down_big:pressed
ctrlbar_btn/fullscreen_selected_normal_big  zuvi_fullscreen_selected_hover:fan zuvi_fullscreen_selected_click:fan-pressed
ctrlbar_btn/play_config_normal     play_config_select_hover:hover zuvi_play_config_hover:fan
ctrlbar_btn/PlayerBtn_normal       PlayerBtn_hover:hover zuvi_PlayerBtn_hover:fan
ctrlbar_btn/btn_send_barrage_normal  btn_send_barrage_hover:hover btn_send_barrage_click:pressed
ctrlbar_btn/bg_dangmu_normal       bg_dangmu_hover:hover bg_dangmu_click:pressed
ctrlbar_btn/dot_normal             dot_hover:light dot_active:checked
ctrlbar_btn/btn_home_normal        btn_home_simple_normal:light btn_home_simple_hover:hover btn_home_simple_click:pressed
ctrlbar_btn/bg_backhome_normal     bg_backhome_hover:hover bg_backhome_click:pressed
ctrlbar_btn/refresh_normal         refresh_hover:hover refresh_click:pressed
ctrlbar_btn/give_coupon_normal     give_coupon_hover:hover give_coupon_click:pressed
ctrlbar_btn/chasing_normal         chasing_hover:hover chasing_click:pressed
ctrlbar_btn/chasing2_normal        chasing2_hover:checked-hover chasing2_click:pressed
ctrlbar_btn/favorite_normal        favorite_hover:hover favorite_click:pressed
ctrlbar_btn/favorite2_normal       favorite2_hover:checked-hover favorite2_click:pressed
ctrlbar_btn/download_normal        download_hover:hover download_click:pressed
ctrlbar_btn/phone_watch_normal     phone_watch_hover:hover phone_watch_click:pressed
ctrlbar_btn/phone_watch_normal     phone_watch2_normal:checked phone_watch2_hover:checked-hover phone_watch2_click:pressed
ctrlbar_btn/share_normal           share_hover:hover share_click:pressed
ctrlbar_btn/more_normal            more_hover:hover more_click:pressed
ctrlbar_btn/into_mini_normal       into_mini_hover:hover into_mini_click:pressed
ctrlbar_btn/out_mini_normal        out_mini_hover:hover out_mini_click:pressed
ctrlbar_btn/topmost_normal         topmost_hover:hover topmost_click:pressed
ctrlbar_btn/topmost_normal         topmost2_normal:checked topmost2_hover:checked-hover topmost2_click:pressed
ctrlbar_btn/min_normal             min_hover:hover min_down:pressed
ctrlbar_btn/max_normal             max_hover:hover max_click:pressed
ctrlbar_btn/max2_normal            max2_hover:hover max2_click:pressed
ctrlbar_btn/close_normal           close_hover:hover close_click:pressed
ctrlbar_btn/volume_slider/progress      zuvi_progress:fan
ctrlbar_btn/volume_slider/thumb_normal  zuvi_thumb_normal:light
zuvi/btn_zuvi_normal        btn_zuvi_hover:fan btn_zuvi_click:fan-pressed
zuvi/btn_zuvi_normal        btn_zuvi_open_normal:fan btn_zuvi_open_hover:fan-hover btn_zuvi_open_click:fan-pressed
zuvi/dot_zuvi_normalsvg     dot_zuvi_hover:light dot_zuvi_click:fan
danmuku/emoji_nor           emoji_hover:hover
danmuku/interaction_normal  interaction_hover:hover
OnlySeeHim/PlayerBtn_normal PlayerBtn_hover:hover
progress_slider/progress     zuvi_progress:fan
progress_slider/thumb_normal zuvi_thumb_normal:light
progress_slider/thumb_hover  zuvi_thumb_hover:fan
progress_slider/thumb_down   zuvi_thumb_down:fan
msgbox/yes_normal            yes_hover:checked-hover yes_click:pressed
mainwindow/SingleWnd_close_normal SingleWnd_close_hover:hover SingleWnd_close_click:pressed
player_wnd/close_normal         close_hover:hover close_click:pressed
player_wnd/GoHome_normal        GoHome_hover:checked-hover GoHome_click:pressed
player_wnd/OpenLocalList_normal OpenLocalList_hover:hover OpenLocalList_click:pressed
ReelboxPanel/newFeeds/feedback_normal  feedback_hover:hover feedback_click:pressed
ReelboxPanel/newFeeds/feedback_normal  fix_high_quality_normal:light fix_high_quality_hover:hover fix_high_quality_click:pressed
ReelboxPanel/newFeeds/report_normal    report_hover:hover report_click:pressed
ReelboxPanel/newFeeds/report_normal    report_high_quality_normal:light report_high_quality_hover:hover report_high_quality_click:pressed
END

for frame in {1..44}; do
    sed "s/rotate(0 /rotate($((frame * 8)) /" player_loading/playerloading_0.svg > "player_loading/playerloading_$frame.svg"
done
