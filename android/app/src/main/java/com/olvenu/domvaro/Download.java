package com.olvenu.domvaro;

import android.annotation.SuppressLint;
import android.net.Uri;
import android.util.Base64;
import com.getcapacitor.JSObject;
import java.io.File;
import java.io.FileOutputStream;
import java.io.IOException;
import java.io.InputStream;
import java.io.OutputStream;
import java.net.HttpURLConnection;
import java.net.URL;
import java.nio.charset.StandardCharsets;
import java.security.GeneralSecurityException;
import java.security.cert.X509Certificate;
import java.util.Iterator;
import javax.net.ssl.HttpsURLConnection;
import javax.net.ssl.SSLContext;
import javax.net.ssl.TrustManager;
import javax.net.ssl.X509TrustManager;

/** One download, also from a device on the home network that signs its certificate itself. */
final class Download {

    private static final int TIME_LIMIT = 30_000;

    private final URL address;
    private final JSObject headers;
    private final boolean anyCertificate;

    Download(String address, JSObject headers, boolean anyCertificate) throws IOException {
        this.address = new URL(address);
        this.headers = headers;
        this.anyCertificate = anyCertificate;
    }

    /** Leaves an earlier file of that name alone until the new one is complete. */
    void to(File target) throws IOException, GeneralSecurityException {
        HttpURLConnection connection = connect();
        File part = File.createTempFile("download", null, target.getParentFile());
        try {
            if (connection.getResponseCode() / 100 != 2) throw new IOException("Refused");
            try (InputStream in = connection.getInputStream(); OutputStream out = new FileOutputStream(part)) {
                byte[] buffer = new byte[64 * 1024];
                for (int count; (count = in.read(buffer)) != -1;) out.write(buffer, 0, count);
            }
            if (!part.renameTo(target)) throw new IOException("Not written");
        } finally {
            connection.disconnect();
            part.delete();
        }
    }

    private HttpURLConnection connect() throws IOException, GeneralSecurityException {
        HttpURLConnection connection = (HttpURLConnection) address.openConnection();
        connection.setConnectTimeout(TIME_LIMIT);
        connection.setReadTimeout(TIME_LIMIT);
        if (anyCertificate && connection instanceof HttpsURLConnection) {
            acceptAnyCertificate((HttpsURLConnection) connection);
        }
        String account = Uri.decode(address.getUserInfo());
        if (account != null) {
            byte[] bytes = account.getBytes(StandardCharsets.UTF_8);
            connection.setRequestProperty("Authorization", "Basic " + Base64.encodeToString(bytes, Base64.NO_WRAP));
        }
        if (headers != null) {
            for (Iterator<String> names = headers.keys(); names.hasNext();) {
                String name = names.next();
                connection.setRequestProperty(name, headers.getString(name));
            }
        }
        return connection;
    }

    @SuppressLint({ "CustomX509TrustManager", "TrustAllX509TrustManager", "BadHostnameVerifier" })
    private static void acceptAnyCertificate(HttpsURLConnection connection) throws GeneralSecurityException {
        TrustManager trustAll = new X509TrustManager() {
            @Override
            public void checkClientTrusted(X509Certificate[] chain, String authType) {}

            @Override
            public void checkServerTrusted(X509Certificate[] chain, String authType) {}

            @Override
            public X509Certificate[] getAcceptedIssuers() {
                return new X509Certificate[0];
            }
        };
        SSLContext context = SSLContext.getInstance("TLS");
        context.init(null, new TrustManager[] { trustAll }, null);
        connection.setSSLSocketFactory(context.getSocketFactory());
        connection.setHostnameVerifier((host, session) -> true);
    }
}
