package ee.forgr.capacitor_inappbrowser;

import android.webkit.RenderProcessGoneDetail;
import android.webkit.WebView;
import android.webkit.WebViewClient;

/** All web views share one process. When that is gone, each has to answer, or Android ends the app. MainActivity begins anew. */
class LastingClient extends WebViewClient {

    @Override
    public boolean onRenderProcessGone(WebView view, RenderProcessGoneDetail detail) {
        return true;
    }
}
