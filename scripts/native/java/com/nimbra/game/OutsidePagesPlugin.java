package com.nimbra.game;

import android.Manifest;
import android.content.pm.PackageManager;
import android.webkit.CookieManager;
import android.webkit.PermissionRequest;
import androidx.activity.OnBackPressedCallback;
import androidx.appcompat.app.AlertDialog;
import com.getcapacitor.JSObject;
import com.getcapacitor.PluginCall;
import com.getcapacitor.PluginMethod;
import com.getcapacitor.annotation.CapacitorPlugin;
import com.getcapacitor.annotation.Permission;
import ee.forgr.capacitor_inappbrowser.CapgoInAppBrowserPlugin;
import ee.forgr.capacitor_inappbrowser.Options;
import ee.forgr.capacitor_inappbrowser.WebViewDialog;

/** The web view for outside pages. `src/platform/web_view_native.ts` controls it. */
@CapacitorPlugin(
    name = "CapgoInAppBrowser",
    permissions = {
        @Permission(alias = "camera", strings = { Manifest.permission.CAMERA }),
        @Permission(alias = "microphone", strings = { Manifest.permission.RECORD_AUDIO })
    }
)
public class OutsidePagesPlugin extends CapgoInAppBrowserPlugin {

    @Override
    @PluginMethod
    public void openWebView(PluginCall call) {
        place(call);
        super.openWebView(call);
    }

    @Override
    @PluginMethod
    public void updateDimensions(PluginCall call) {
        place(call);
        super.updateDimensions(call);
    }

    /**
     * Converts a position on the app's page into one on the screen. With older web views, the page starts below the
     * status bar.
     */
    private void place(PluginCall call) {
        int[] page = new int[2];
        getBridge().getWebView().getLocationInWindow(page);
        float density = getContext().getResources().getDisplayMetrics().density;
        call.getData().put("x", call.getInt("x", 0) + Math.round(page[0] / density));
        call.getData().put("y", call.getInt("y", 0) + Math.round(page[1] / density));
    }

    @Override
    protected WebViewDialog createManagedDialog(String id, Options options, boolean isActive) {
        WebViewDialog dialog = super.createManagedDialog(id, options, isActive);
        // Done later, because the dialog's web view is created right after this.
        getBridge().getWebView().post(() -> letFramesKeepCookies(dialog));
        // Not for windows that a page has opened, because the app doesn't know them.
        if (options.getPluginCall() != null) leaveBackKeyToApp(id, dialog);
        return dialog;
    }

    private static void letFramesKeepCookies(WebViewDialog dialog) {
        if (dialog.getManagedWebView() == null) return;
        CookieManager.getInstance().setAcceptThirdPartyCookies(dialog.getManagedWebView(), true);
    }

    /** Sends the back key to the app. By default, it would close the page at once, even a running game. */
    private void leaveBackKeyToApp(String id, WebViewDialog dialog) {
        OnBackPressedCallback pressed = new OnBackPressedCallback(true) {
            @Override
            public void handleOnBackPressed() {
                notifyListeners("backKey", new JSObject().put("id", id));
            }
        };
        // Added again each time: the dialog adds its own callback when it is shown, and the last one counts.
        dialog.setOnShowListener((shown) -> {
            pressed.remove();
            dialog.getOnBackPressedDispatcher().addCallback(pressed);
        });
    }

    // By default, every page may use the camera once the app may, and players allow that for scanning codes. Here,
    // each page has to ask.

    @Override
    public void handleCameraPermissionRequest(PermissionRequest request) {
        ask(request, () -> super.handleCameraPermissionRequest(request));
    }

    @Override
    public void handleMicrophonePermissionRequest(PermissionRequest request) {
        ask(request, () -> super.handleMicrophonePermissionRequest(request));
    }

    private void ask(PermissionRequest request, Runnable allowed) {
        // Not from a page: the player has just chosen to take a picture.
        if ("file".equals(request.getOrigin().getScheme())) {
            allowed.run();
            return;
        }
        StringBuilder wishes = new StringBuilder();
        for (String resource : request.getResources()) wishes.append(wishOf(resource)).append('\n');
        new AlertDialog.Builder(getActivity())
            .setTitle(request.getOrigin().getHost())
            .setMessage(wishes.toString().trim())
            .setPositiveButton(android.R.string.ok, (dialog, button) -> allowed.run())
            .setNegativeButton(android.R.string.cancel, (dialog, button) -> request.deny())
            .setOnCancelListener((dialog) -> request.deny())
            .show();
    }

    /** The name of the permission in the phone's language. */
    private CharSequence wishOf(String resource) {
        boolean isCamera = PermissionRequest.RESOURCE_VIDEO_CAPTURE.equals(resource);
        String permission = isCamera ? Manifest.permission.CAMERA : Manifest.permission.RECORD_AUDIO;
        PackageManager packages = getContext().getPackageManager();
        try {
            return packages.getPermissionInfo(permission, 0).loadLabel(packages);
        } catch (PackageManager.NameNotFoundException exception) {
            return permission;
        }
    }
}
