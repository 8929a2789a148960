package com.olvenu.domvaro;

import android.os.Build;
import android.os.Bundle;
import android.view.View;
import androidx.core.graphics.Insets;
import androidx.core.view.ViewCompat;
import androidx.core.view.WindowInsetsCompat;
import com.getcapacitor.BridgeActivity;

public class MainActivity extends BridgeActivity {

    @Override
    public void onCreate(Bundle savedInstanceState) {
        registerPlugin(PhoneExtrasPlugin.class);
        super.onCreate(savedInstanceState);
        if (Build.VERSION.SDK_INT >= Build.VERSION_CODES.BAKLAVA) leaveRoomForNavigationBar();
    }

    /**
     * From Android 16 on every app is drawn behind the system's bars, whatever its theme says. The pages
     * leave room for the status bar themselves, and the keyboard plug-in for the keyboard.
     */
    private void leaveRoomForNavigationBar() {
        View content = findViewById(android.R.id.content);
        content.setBackgroundResource(R.color.bar);
        ViewCompat.setOnApplyWindowInsetsListener(content, (view, insets) -> {
            Insets bars = insets.getInsets(WindowInsetsCompat.Type.systemBars() | WindowInsetsCompat.Type.displayCutout());
            view.setPadding(bars.left, 0, bars.right, bars.bottom);
            return insets.inset(bars.left, 0, bars.right, bars.bottom);
        });
    }
}
