package com.olvenu.domvaro;

import android.webkit.CookieManager;
import com.getcapacitor.JSObject;
import com.getcapacitor.PluginCall;
import java.util.concurrent.TimeUnit;
import okhttp3.OkHttpClient;
import okhttp3.Request;
import okhttp3.Response;
import okhttp3.WebSocket;
import okhttp3.WebSocketListener;

/** One socket, opened with the cookies that the app's requests to the same host have been given. */
final class LiveSocket extends WebSocketListener {

    private static final int NORMAL_END = 1000;

    /** A module that loses its power closes nothing: a ping without an answer does it in its place. */
    private static final OkHttpClient CLIENT = new OkHttpClient.Builder().pingInterval(15, TimeUnit.SECONDS).build();

    private final PluginCall call;
    private final Runnable whenClosed;
    private WebSocket socket;

    LiveSocket(PluginCall call, Runnable whenClosed) {
        this.call = call;
        this.whenClosed = whenClosed;
    }

    void open(String address, String origin) {
        try {
            Request request = new Request.Builder().url(address).header("Origin", origin).build();
            String cookies = CookieManager.getInstance().getCookie(request.url().toString());
            if (cookies != null) request = request.newBuilder().header("Cookie", cookies).build();
            socket = CLIENT.newWebSocket(request, this);
        } catch (IllegalArgumentException noAddress) {
            fail();
        }
    }

    void close() {
        if (socket != null) socket.close(NORMAL_END, null);
    }

    @Override
    public void onOpen(WebSocket socket, Response response) {
        tell("open", null);
    }

    @Override
    public void onMessage(WebSocket socket, String text) {
        tell("message", text);
    }

    @Override
    public void onClosing(WebSocket socket, int code, String reason) {
        socket.close(NORMAL_END, null);
    }

    @Override
    public void onClosed(WebSocket socket, int code, String reason) {
        end();
    }

    @Override
    public void onFailure(WebSocket socket, Throwable failure, Response response) {
        fail();
    }

    private void fail() {
        tell("error", null);
        end();
    }

    private void end() {
        whenClosed.run();
        call.setKeepAlive(false);
        tell("close", null);
    }

    private void tell(String type, String text) {
        call.resolve(new JSObject().put("type", type).put("text", text));
    }
}
