package com.nimbra.game;

import android.Manifest;
import android.content.pm.PackageManager;
import android.webkit.PermissionRequest;
import androidx.appcompat.app.AlertDialog;
import com.getcapacitor.annotation.CapacitorPlugin;
import com.getcapacitor.annotation.Permission;
import ee.forgr.capacitor_inappbrowser.CapgoInAppBrowserPlugin;

/**
 * The web view for pages from elsewhere. By itself it hands them the camera as soon as the app may use it, which the
 * player has allowed for scanning codes; here each page has to ask.
 */
@CapacitorPlugin(
    name = "CapgoInAppBrowser",
    permissions = {
        @Permission(alias = "camera", strings = { Manifest.permission.CAMERA }),
        @Permission(alias = "microphone", strings = { Manifest.permission.RECORD_AUDIO })
    }
)
public class OutsidePagesPlugin extends CapgoInAppBrowserPlugin {

    @Override
    public void handleCameraPermissionRequest(PermissionRequest request) {
        ask(request, Manifest.permission.CAMERA, () -> super.handleCameraPermissionRequest(request));
    }

    @Override
    public void handleMicrophonePermissionRequest(PermissionRequest request) {
        ask(request, Manifest.permission.RECORD_AUDIO, () -> super.handleMicrophonePermissionRequest(request));
    }

    private void ask(PermissionRequest request, String permission, Runnable allowed) {
        // A picture that the player has just chosen to take.
        if ("file".equals(request.getOrigin().getScheme())) {
            allowed.run();
            return;
        }
        PackageManager packages = getContext().getPackageManager();
        CharSequence wish;
        try {
            wish = packages.getPermissionInfo(permission, 0).loadLabel(packages);
        } catch (PackageManager.NameNotFoundException exception) {
            request.deny();
            return;
        }
        new AlertDialog.Builder(getActivity())
            .setTitle(request.getOrigin().getHost())
            .setMessage(wish)
            .setPositiveButton(android.R.string.ok, (dialog, button) -> allowed.run())
            .setNegativeButton(android.R.string.cancel, (dialog, button) -> request.deny())
            .setOnCancelListener((dialog) -> request.deny())
            .show();
    }
}
