package com.nimbra.game;

import android.os.Message;
import android.webkit.RenderProcessGoneDetail;
import android.webkit.WebResourceRequest;
import android.webkit.WebView;
import android.webkit.WebViewClient;
import com.getcapacitor.Bridge;
import com.getcapacitor.BridgeWebChromeClient;
import com.getcapacitor.JSObject;

/** Sends the app the address when a page in a frame, such as a game, opens a new window. `launcher.ts` receives it. */
class NewWindows extends BridgeWebChromeClient {

    private final Bridge bridge;
    /** Never shown. It only exists because Android gives the address to the new window alone. */
    private WebView window;

    NewWindows(Bridge bridge) {
        super(bridge);
        this.bridge = bridge;
    }

    @Override
    public boolean onCreateWindow(WebView view, boolean isDialog, boolean isUserGesture, Message message) {
        if (!isUserGesture) return false;
        if (window != null) window.destroy();
        window = new WebView(view.getContext());
        window.setWebViewClient(
            new WebViewClient() {
                @Override
                public boolean shouldOverrideUrlLoading(WebView view, WebResourceRequest request) {
                    JSObject data = new JSObject().put("url", request.getUrl().toString());
                    bridge.triggerWindowJSEvent("newWindow", data.toString());
                    return true;
                }

                @Override
                public boolean onRenderProcessGone(WebView view, RenderProcessGoneDetail detail) {
                    return true;
                }
            }
        );
        ((WebView.WebViewTransport) message.obj).setWebView(window);
        message.sendToTarget();
        return true;
    }
}
