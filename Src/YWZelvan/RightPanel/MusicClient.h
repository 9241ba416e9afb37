#pragma once

class HostCall;

// A page's wish to go on in the music client, with a title, a text and perhaps an address. Without the client the user is
// offered its download.
void OpenMusicClient(HostCall& call);
