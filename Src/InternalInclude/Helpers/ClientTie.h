// What an object of the player holds at the client: hub names and event sinks. Its owner lets go of them when it ends. When the
// host ends the player inside a call, the owners end later, and CutAll lets go for them at once, the latest first.
#pragma once

class ClientTie {
public:
    ClientTie(const ClientTie&) = delete;
    ClientTie& operator=(const ClientTie&) = delete;

    static void CutAll();

protected:
    ClientTie();
    ~ClientTie();
    void OutlivePlayer();  // for an object that serves every player

private:
    virtual void CutClientTie() = 0;  // ends no other object
};
