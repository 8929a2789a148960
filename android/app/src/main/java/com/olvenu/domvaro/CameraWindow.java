package com.olvenu.domvaro;

import android.app.Activity;
import android.app.Dialog;
import android.graphics.Bitmap;
import android.graphics.Color;
import android.net.http.SslError;
import android.webkit.HttpAuthHandler;
import android.webkit.SslErrorHandler;
import android.webkit.WebResourceError;
import android.webkit.WebResourceRequest;
import android.webkit.WebResourceResponse;
import android.webkit.WebView;
import android.webkit.WebViewClient;
import com.getcapacitor.JSObject;
import com.getcapacitor.PluginCall;

/**
 * A camera's page over the whole app, or loaded unseen. Nothing here waits for the end of loading:
 * a camera's stream has none. Lives on the main thread.
 */
final class CameraWindow extends WebViewClient {

    private final PluginCall call;
    private final Runnable whenClosed;
    private WebView page;
    private Dialog dialog;

    CameraWindow(PluginCall call, Runnable whenClosed) {
        this.call = call;
        this.whenClosed = whenClosed;
    }

    void open(Activity activity, String address, boolean hidden) {
        page = new WebView(activity);
        page.getSettings().setJavaScriptEnabled(true);
        page.setBackgroundColor(Color.BLACK);
        page.setWebViewClient(this);
        if (!hidden) {
            dialog = new Dialog(activity, android.R.style.Theme_Black_NoTitleBar_Fullscreen);
            dialog.setContentView(page);
            // The back button dismisses it too.
            dialog.setOnDismissListener(dismissed -> end());
            dialog.show();
        }
        page.loadUrl(address);
    }

    void run(String script) {
        if (page != null) page.evaluateJavascript(script, null);
    }

    void pause() {
        if (page != null) page.onPause();
    }

    void resume() {
        if (page != null) page.onResume();
    }

    void close() {
        if (dialog != null) dialog.dismiss();
        else end();
    }

    private void end() {
        if (page == null) return;
        page.stopLoading();
        page.destroy();
        page = null;
        whenClosed.run();
        call.setKeepAlive(false);
        tell("exit");
    }

    private void tell(String type) {
        call.resolve(new JSObject().put("type", type));
    }

    @Override
    public void onPageStarted(WebView view, String address, Bitmap icon) {
        tell("loadStart");
    }

    @Override
    public void onReceivedError(WebView view, WebResourceRequest request, WebResourceError error) {
        if (request.isForMainFrame()) tell("loadError");
    }

    @Override
    public void onReceivedHttpError(WebView view, WebResourceRequest request, WebResourceResponse answer) {
        if (request.isForMainFrame()) tell("loadError");
    }

    @Override
    public void onReceivedHttpAuthRequest(WebView view, HttpAuthHandler question, String host, String realm) {
        if (!CameraAccess.answer(question, host)) question.cancel();
    }

    @Override
    public void onReceivedSslError(WebView view, SslErrorHandler question, SslError error) {
        if (!CameraAccess.accept(question, error)) question.cancel();
    }
}
