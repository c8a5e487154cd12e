package com.nimbra.game;

import java.io.IOException;
import java.net.InetAddress;
import java.net.Socket;
import javax.net.ssl.SSLSocketFactory;

/**
 * Connections that drop unsent data when they are closed. By default, Android goes on sending it for minutes, so a
 * withdrawal would arrive after the app has given it up.
 */
class DroppingSockets extends SSLSocketFactory {

    private final SSLSocketFactory sockets = (SSLSocketFactory) SSLSocketFactory.getDefault();

    private static Socket dropping(Socket socket) throws IOException {
        socket.setSoLinger(true, 0);
        return socket;
    }

    @Override
    public Socket createSocket(Socket line, String host, int port, boolean autoClose) throws IOException {
        return sockets.createSocket(dropping(line), host, port, autoClose);
    }

    @Override
    public Socket createSocket() throws IOException {
        return dropping(sockets.createSocket());
    }

    @Override
    public Socket createSocket(String host, int port) throws IOException {
        return dropping(sockets.createSocket(host, port));
    }

    @Override
    public Socket createSocket(String host, int port, InetAddress from, int fromPort) throws IOException {
        return dropping(sockets.createSocket(host, port, from, fromPort));
    }

    @Override
    public Socket createSocket(InetAddress host, int port) throws IOException {
        return dropping(sockets.createSocket(host, port));
    }

    @Override
    public Socket createSocket(InetAddress host, int port, InetAddress from, int fromPort) throws IOException {
        return dropping(sockets.createSocket(host, port, from, fromPort));
    }

    @Override
    public String[] getDefaultCipherSuites() {
        return sockets.getDefaultCipherSuites();
    }

    @Override
    public String[] getSupportedCipherSuites() {
        return sockets.getSupportedCipherSuites();
    }
}
