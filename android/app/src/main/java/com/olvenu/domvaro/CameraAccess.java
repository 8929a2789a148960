package com.olvenu.domvaro;

import android.net.Uri;
import android.net.http.SslError;
import android.webkit.HttpAuthHandler;
import android.webkit.SslErrorHandler;
import java.util.Map;
import java.util.concurrent.ConcurrentHashMap;

/** What web views answer to the cameras that the app has signed in to, until the app ends. */
final class CameraAccess {

    private static final class Account {

        final String username;
        final String password;

        Account(String username, String password) {
            this.username = username;
            this.password = password;
        }
    }

    private static final Map<String, Account> ACCOUNTS = new ConcurrentHashMap<>();

    private CameraAccess() {}

    static void signIn(String address, String username, String password) {
        String host = Uri.parse(address).getHost();
        if (host != null) ACCOUNTS.put(host, new Account(username, password));
    }

    /** False for hosts without an account, and once a camera has refused its own. */
    static boolean answer(HttpAuthHandler question, String host) {
        Account account = ACCOUNTS.get(host);
        if (account == null || !question.useHttpAuthUsernamePassword()) return false;
        question.proceed(account.username, account.password);
        return true;
    }

    /** A camera is reached by its address, for which no authority signs. */
    static boolean accept(SslErrorHandler question, SslError error) {
        String host = Uri.parse(error.getUrl()).getHost();
        if (host == null || !ACCOUNTS.containsKey(host)) return false;
        question.proceed();
        return true;
    }
}
