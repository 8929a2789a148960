package com.olvenu.domvaro;

import android.net.http.SslError;
import android.webkit.HttpAuthHandler;
import android.webkit.SslErrorHandler;
import android.webkit.WebView;
import com.getcapacitor.Bridge;
import com.getcapacitor.BridgeWebViewClient;

/** Lets the app's own pages show pictures of the cameras that it has signed in to. */
final class AppWebViewClient extends BridgeWebViewClient {

    AppWebViewClient(Bridge bridge) {
        super(bridge);
    }

    @Override
    public void onReceivedHttpAuthRequest(WebView view, HttpAuthHandler question, String host, String realm) {
        if (!CameraAccess.answer(question, host)) super.onReceivedHttpAuthRequest(view, question, host, realm);
    }

    @Override
    public void onReceivedSslError(WebView view, SslErrorHandler question, SslError error) {
        if (!CameraAccess.accept(question, error)) super.onReceivedSslError(view, question, error);
    }
}
