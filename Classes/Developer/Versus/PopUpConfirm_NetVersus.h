#pragma once

#include "Classes/Core/KeyBackControl.h"
#include "Classes/Scenes/Common/BaseLayer.h"

// Starts a match between two phones by typed addresses: one opens its room at the local one, the
// other sits down at the remote one, even where the network swallows the rooms' calls. Both stake
// what the host chose last.
class PopUpConfirm_NetVersus : public BaseLayer {
public:
    static PopUpConfirm_NetVersus* create() { return engine::make<PopUpConfirm_NetVersus>(); }
    bool init() override;

private:
    std::string getText(const char* panel, const char* field) const;
    void setText(const char* panel, const char* field, const std::string& text);
    void fillFields();
    // False, with a notice, when this device has no such address.
    bool keepAddresses();

    void serve();
    void visit();
    void playAlone();
    void showNetwork();
    BackKeyEntry backKey;
};
