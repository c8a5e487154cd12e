package ee.forgr.capacitor_inappbrowser;

/** Replaces Android's log and writes nothing: the addresses of outside pages can log a player in. */
final class Log {

    static void d(String tag, String text) {}

    static void i(String tag, String text) {}

    static void w(String tag, String text) {}

    static void w(String tag, String text, Throwable error) {}

    static void e(String tag, String text) {}

    static void e(String tag, String text, Throwable error) {}
}
