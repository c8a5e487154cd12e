package com.nimbra.game;

import android.content.Intent;
import android.os.Bundle;
import android.webkit.CookieManager;
import android.webkit.RenderProcessGoneDetail;
import android.webkit.WebView;
import androidx.activity.EdgeToEdge;
import androidx.appcompat.app.AppCompatDelegate;
import com.getcapacitor.BridgeActivity;
import com.getcapacitor.WebViewListener;
import javax.net.ssl.HttpsURLConnection;

public class MainActivity extends BridgeActivity {

    @Override
    protected void onCreate(Bundle savedInstanceState) {
        // The app is always dark, so the icons in the system's bars have to be light.
        AppCompatDelegate.setDefaultNightMode(AppCompatDelegate.MODE_NIGHT_YES);
        HttpsURLConnection.setDefaultSSLSocketFactory(new DroppingSockets());
        // Follows a link only once, not again when the player opens the app from the list of recent apps.
        boolean isBack = (getIntent().getFlags() & Intent.FLAG_ACTIVITY_LAUNCHED_FROM_HISTORY) != 0;
        if (isBack || savedInstanceState != null) setIntent(new Intent(Intent.ACTION_MAIN));
        registerPlugin(PackageInstallerPlugin.class);
        // Registered last, so that it replaces the plug-in that it extends.
        initialPlugins.add(OutsidePagesPlugin.class);
        super.onCreate(savedInstanceState);
        EdgeToEdge.enable(this);
        if (getBridge() != null) letGamesRun(getBridge().getWebView());
    }

    /** Prepares the web view for games, which are outside pages in a frame. */
    private void letGamesRun(WebView app) {
        // This interface would let every frame set the operator's cookies.
        app.removeJavascriptInterface("CapacitorCookiesAndroidInterface");
        // Games need their cookies to know who is playing.
        CookieManager.getInstance().setAcceptThirdPartyCookies(app, true);
        // By default, a new window of a game would replace the app itself.
        app.getSettings().setSupportMultipleWindows(true);
        app.setWebChromeClient(new NewWindows(getBridge()));
        getBridge().addWebViewListener(
            new WebViewListener() {
                // Restarts the page if a game has crashed the web view. By default, the app would just close.
                @Override
                public boolean onRenderProcessGone(WebView view, RenderProcessGoneDetail detail) {
                    recreate();
                    return true;
                }
            }
        );
    }
}
