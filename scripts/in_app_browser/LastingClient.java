package ee.forgr.capacitor_inappbrowser;

import android.webkit.RenderProcessGoneDetail;
import android.webkit.WebView;
import android.webkit.WebViewClient;

/**
 * Keeps Android from ending the app when the process of all web views has crashed. MainActivity then restarts the
 * app's page.
 */
class LastingClient extends WebViewClient {

    @Override
    public boolean onRenderProcessGone(WebView view, RenderProcessGoneDetail detail) {
        return true;
    }
}
