package com.nimbra.game;

import android.content.ActivityNotFoundException;
import android.content.Intent;
import android.content.pm.PackageInfo;
import android.content.pm.PackageManager;
import android.content.pm.Signature;
import android.net.Uri;
import androidx.core.content.FileProvider;
import com.getcapacitor.JSArray;
import com.getcapacitor.JSObject;
import com.getcapacitor.Plugin;
import com.getcapacitor.PluginCall;
import com.getcapacitor.PluginMethod;
import com.getcapacitor.annotation.CapacitorPlugin;
import java.io.File;
import java.math.BigInteger;
import java.security.MessageDigest;
import java.security.NoSuchAlgorithmException;

/** The native side of src/platform/package_installer.ts. */
@CapacitorPlugin(name = "PackageInstaller")
@SuppressWarnings("deprecation") // Android 9 can't read the newer kind of signatures from a file.
public class PackageInstallerPlugin extends Plugin {

    private static final int WANTED = PackageManager.GET_SIGNATURES;

    @PluginMethod
    public void running(PluginCall call) throws PackageManager.NameNotFoundException, NoSuchAlgorithmException {
        PackageManager packages = getContext().getPackageManager();
        call.resolve(identityOf(packages.getPackageInfo(getContext().getPackageName(), WANTED)));
    }

    @PluginMethod
    public void read(PluginCall call) throws NoSuchAlgorithmException {
        PackageManager packages = getContext().getPackageManager();
        PackageInfo found = packages.getPackageArchiveInfo(fileOf(call).getPath(), WANTED);
        JSObject answer = new JSObject();
        if (found != null) answer.put("identity", identityOf(found));
        call.resolve(answer);
    }

    @PluginMethod
    public void install(PluginCall call) {
        String provider = getContext().getPackageName() + ".fileprovider";
        Uri address = FileProvider.getUriForFile(getContext(), provider, fileOf(call));
        Intent intent = new Intent(Intent.ACTION_VIEW);
        intent.setDataAndType(address, "application/vnd.android.package-archive");
        intent.addFlags(Intent.FLAG_GRANT_READ_URI_PERMISSION);
        try {
            getActivity().startActivity(intent);
            call.resolve();
        } catch (ActivityNotFoundException exception) {
            call.reject("This device installs no packages");
        }
    }

    private File fileOf(PluginCall call) {
        return new File(getContext().getFilesDir(), call.getString("path"));
    }

    private static JSObject identityOf(PackageInfo found) throws NoSuchAlgorithmException {
        JSArray certificates = new JSArray();
        if (found.signatures != null) for (Signature signature : found.signatures) {
            byte[] digest = MessageDigest.getInstance("SHA-256").digest(signature.toByteArray());
            certificates.put(new BigInteger(1, digest).toString(16));
        }
        JSObject identity = new JSObject();
        identity.put("applicationId", found.packageName);
        identity.put("certificates", certificates);
        return identity;
    }
}
