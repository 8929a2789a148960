package com.olvenu.domvaro;

import android.content.Context;
import android.net.ConnectivityManager;
import android.net.LinkAddress;
import android.net.LinkProperties;
import android.net.Network;
import android.net.NetworkCapabilities;
import android.net.Uri;
import com.getcapacitor.JSArray;
import com.getcapacitor.JSObject;
import com.getcapacitor.Plugin;
import com.getcapacitor.PluginCall;
import com.getcapacitor.PluginMethod;
import com.getcapacitor.annotation.CapacitorPlugin;
import java.io.File;
import java.io.IOException;
import java.net.Inet4Address;
import java.util.List;
import java.util.Map;
import java.util.concurrent.ConcurrentHashMap;
import java.util.concurrent.ExecutorService;
import java.util.concurrent.Executors;
import java.util.function.Consumer;

/** What the app needs of the phone and no package offers. */
@CapacitorPlugin(name = "PhoneExtras")
public class PhoneExtrasPlugin extends Plugin {

    /** Calls of all plug-ins share one thread, which a download would block. */
    private final ExecutorService downloads = Executors.newCachedThreadPool();

    private final Map<String, LiveSocket> sockets = new ConcurrentHashMap<>();
    private final Map<String, CameraWindow> windows = new ConcurrentHashMap<>();

    @Override
    public void load() {
        getBridge().setWebViewClient(new AppWebViewClient(getBridge()));
    }

    /** Tells the socket's events until it is closed; the call's identifier names it. */
    @PluginMethod(returnType = PluginMethod.RETURN_CALLBACK)
    public void openSocket(PluginCall call) {
        call.setKeepAlive(true);
        String name = call.getCallbackId();
        LiveSocket socket = new LiveSocket(call, () -> sockets.remove(name));
        sockets.put(name, socket);
        socket.open(call.getString("address", ""), call.getString("origin", ""));
    }

    @PluginMethod
    public void closeSocket(PluginCall call) {
        LiveSocket socket = sockets.get(call.getString("socket", ""));
        if (socket != null) socket.close();
        call.resolve();
    }

    /** Tells the window's events until it is closed; the call's identifier names it. */
    @PluginMethod(returnType = PluginMethod.RETURN_CALLBACK)
    public void openWindow(PluginCall call) {
        call.setKeepAlive(true);
        String name = call.getCallbackId();
        String address = call.getString("address", "");
        CameraAccess.signIn(address, call.getString("username", ""), call.getString("password", ""));
        getActivity().runOnUiThread(() -> {
            CameraWindow window = new CameraWindow(call, () -> windows.remove(name));
            windows.put(name, window);
            window.open(getActivity(), address, call.getBoolean("hidden", false));
        });
    }

    @PluginMethod
    public void runInWindow(PluginCall call) {
        inWindow(call, window -> window.run(call.getString("script", "")));
    }

    @PluginMethod
    public void closeWindow(PluginCall call) {
        inWindow(call, CameraWindow::close);
    }

    private void inWindow(PluginCall call, Consumer<CameraWindow> action) {
        getActivity().runOnUiThread(() -> {
            CameraWindow window = windows.get(call.getString("window", ""));
            if (window != null) action.accept(window);
            call.resolve();
        });
    }

    @PluginMethod
    public void wifiAddress(PluginCall call) {
        JSObject result = new JSObject();
        String address = findWifiAddress();
        if (address != null) result.put("address", address);
        call.resolve(result);
    }

    @PluginMethod
    public void downloadDirectory(PluginCall call) {
        File directory = directory();
        if (directory == null) {
            call.reject("The phone's storage is not available.");
        } else {
            call.resolve(new JSObject().put("path", directory.getPath()));
        }
    }

    @PluginMethod
    public void download(PluginCall call) {
        downloads.execute(() -> {
            try {
                File target = target(call.getString("path", ""));
                List<String> selfSigned = call.getArray("selfSigned", new JSArray()).toList();
                new Download(call.getObject("headers"), selfSigned).from(call.getString("address"), target);
                call.resolve(new JSObject().put("address", Uri.fromFile(target).toString()));
            } catch (Exception failure) {
                // The failure's own text can hold the address, and with it an account.
                call.reject("Download failed");
            }
        });
    }

    /** The push service refuses to work, by ending the app, in a build without google-services.json. */
    @PluginMethod
    public void pushAvailable(PluginCall call) {
        Context context = getContext();
        int setting = context.getResources().getIdentifier("google_app_id", "string", context.getPackageName());
        call.resolve(new JSObject().put("available", setting != 0));
    }

    @Override
    protected void handleOnPause() {
        for (CameraWindow window : windows.values()) window.pause();
    }

    @Override
    protected void handleOnResume() {
        for (CameraWindow window : windows.values()) window.resume();
    }

    @Override
    protected void handleOnDestroy() {
        for (LiveSocket socket : sockets.values()) socket.close();
        for (CameraWindow window : windows.values()) window.close();
        downloads.shutdown();
    }

    private File directory() {
        return getContext().getExternalFilesDir(null);
    }

    /** File names come from outside: they may not lead out of the directory. */
    private File target(String path) throws IOException {
        File target = new File(path).getCanonicalFile();
        File directory = directory();
        if (directory == null || !directory.getCanonicalFile().equals(target.getParentFile())) {
            throw new IOException("Not in the download directory");
        }
        return target;
    }

    private String findWifiAddress() {
        ConnectivityManager manager = (ConnectivityManager) getContext().getSystemService(Context.CONNECTIVITY_SERVICE);
        for (Network network : manager.getAllNetworks()) {
            NetworkCapabilities capabilities = manager.getNetworkCapabilities(network);
            LinkProperties properties = manager.getLinkProperties(network);
            if (capabilities == null || properties == null) continue;
            // A tunnel runs over Wi-Fi too, with an address of its own.
            if (!capabilities.hasTransport(NetworkCapabilities.TRANSPORT_WIFI)) continue;
            if (capabilities.hasTransport(NetworkCapabilities.TRANSPORT_VPN)) continue;
            for (LinkAddress address : properties.getLinkAddresses()) {
                if (address.getAddress() instanceof Inet4Address) return address.getAddress().getHostAddress();
            }
        }
        return null;
    }
}
