package ee.forgr.capacitor_inappbrowser;

/** Stands in for Android's log; `scripts/android.mjs` tells why. */
final class Log {

    static void d(String tag, String text) {}

    static void i(String tag, String text) {}

    static void w(String tag, String text) {}

    static void w(String tag, String text, Throwable error) {}

    static void e(String tag, String text) {}

    static void e(String tag, String text, Throwable error) {}
}
