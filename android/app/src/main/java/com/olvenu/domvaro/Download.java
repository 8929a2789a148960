package com.olvenu.domvaro;

import android.annotation.SuppressLint;
import com.getcapacitor.JSObject;
import java.io.File;
import java.io.FileOutputStream;
import java.io.IOException;
import java.io.InputStream;
import java.io.OutputStream;
import java.net.HttpURLConnection;
import java.net.URL;
import java.security.GeneralSecurityException;
import java.security.cert.X509Certificate;
import java.util.Iterator;
import java.util.List;
import javax.net.ssl.HttpsURLConnection;
import javax.net.ssl.SSLContext;
import javax.net.ssl.TrustManager;
import javax.net.ssl.X509TrustManager;

/** One download, also from a device on the home network that signs its certificate itself. */
final class Download {

    private static final int TIME_LIMIT = 30_000;
    private static final int MOST_REDIRECTS = 5;

    private final JSObject headers;
    private final List<String> selfSigned;

    Download(JSObject headers, List<String> selfSigned) {
        this.headers = headers;
        this.selfSigned = selfSigned;
    }

    /** Leaves an earlier file of that name alone until the new one is complete. */
    void from(String address, File target) throws IOException, GeneralSecurityException {
        HttpURLConnection connection = follow(new URL(address));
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

    /** Step by step: each host is judged by its own certificate, and only the first gets the headers. */
    private HttpURLConnection follow(URL start) throws IOException, GeneralSecurityException {
        URL address = start;
        for (int redirects = 0; redirects <= MOST_REDIRECTS; redirects++) {
            HttpURLConnection connection = connect(address, address.getAuthority().equals(start.getAuthority()));
            String next = connection.getResponseCode() / 100 == 3 ? connection.getHeaderField("Location") : null;
            if (next == null) return connection;
            connection.disconnect();
            address = new URL(address, next);
        }
        throw new IOException("Too many redirects");
    }

    private HttpURLConnection connect(URL address, boolean withHeaders) throws IOException, GeneralSecurityException {
        if (!address.getProtocol().startsWith("http")) throw new IOException("Not a web address");
        HttpURLConnection connection = (HttpURLConnection) address.openConnection();
        connection.setInstanceFollowRedirects(false);
        connection.setConnectTimeout(TIME_LIMIT);
        connection.setReadTimeout(TIME_LIMIT);
        if (connection instanceof HttpsURLConnection && selfSigned.contains(address.getHost())) {
            acceptAnyCertificate((HttpsURLConnection) connection);
        }
        if (withHeaders && headers != null) {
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
