package com.olvenu.domvaro;

import android.os.Bundle;
import com.getcapacitor.BridgeActivity;

public class MainActivity extends BridgeActivity {

    @Override
    public void onCreate(Bundle savedInstanceState) {
        registerPlugin(PhoneExtrasPlugin.class);
        super.onCreate(savedInstanceState);
    }
}
