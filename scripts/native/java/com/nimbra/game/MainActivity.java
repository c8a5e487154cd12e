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
        // The app is dark on every phone: the signs in the system's bars have to be light.
        AppCompatDelegate.setDefaultNightMode(AppCompatDelegate.MODE_NIGHT_YES);
        HttpsURLConnection.setDefaultSSLSocketFactory(new DroppingSockets());
        // A link leads into the app once, not again from the recent ones.
        boolean isBack = (getIntent().getFlags() & Intent.FLAG_ACTIVITY_LAUNCHED_FROM_HISTORY) != 0;
        if (isBack || savedInstanceState != null) setIntent(new Intent(Intent.ACTION_MAIN));
        registerPlugin(PackageInstallerPlugin.class);
        // These come last, and so take the place of the one that they build on.
        initialPlugins.add(OutsidePagesPlugin.class);
        super.onCreate(savedInstanceState);
        EdgeToEdge.enable(this);
        if (getBridge() != null) letGamesRun(getBridge().getWebView());
    }

    /** They are pages of their makers in a frame. */
    private void letGamesRun(WebView app) {
        // With it, any frame could set the operator's cookies.
        app.removeJavascriptInterface("CapacitorCookiesAndroidInterface");
        // They lose the player without their cookies.
        CookieManager.getInstance().setAcceptThirdPartyCookies(app, true);
        // By itself the web view would open new windows in the app's own place, where no frame may lead.
        app.getSettings().setSupportMultipleWindows(true);
        app.setWebChromeClient(new NewWindows(getBridge()));
        getBridge().addWebViewListener(
            new WebViewListener() {
                // One that breaks the web view would end the app without a word.
                @Override
                public boolean onRenderProcessGone(WebView view, RenderProcessGoneDetail detail) {
                    recreate();
                    return true;
                }
            }
        );
    }
}
