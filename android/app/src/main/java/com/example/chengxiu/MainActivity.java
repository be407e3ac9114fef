package com.example.chengxiu;

import android.content.ActivityNotFoundException;
import android.content.Intent;
import android.net.Uri;
import android.os.Bundle;
import android.os.Message;
import android.webkit.WebResourceRequest;
import android.webkit.WebResourceResponse;
import android.webkit.WebView;
import android.webkit.WebViewClient;
import com.getcapacitor.Bridge;
import com.getcapacitor.BridgeActivity;
import com.getcapacitor.BridgeWebChromeClient;
import com.getcapacitor.BridgeWebViewClient;
import java.io.ByteArrayInputStream;
import java.util.Collections;

/** The app shows other people's web pages in frames. Here they are kept from the app's data and from its place. */
public class MainActivity extends BridgeActivity {

    private static final long PAGE_LASTS = 30 * 60 * 1000;

    /**
     * Phones end the app behind the camera or WeChat. It then comes back at the page that was open, where the user finds
     * what he has entered. Later it starts at the home tab, as it does after he has closed it himself.
     */
    @Override
    protected void onCreate(Bundle state) {
        super.onCreate(state);
        if (bridge == null || state == null) return;
        String page = state.getString("page");
        boolean isRecent = System.currentTimeMillis() - state.getLong("leftAt") < PAGE_LASTS;
        if (page != null && isRecent) bridge.getWebView().loadUrl(page);
    }

    @Override
    public void onSaveInstanceState(Bundle state) {
        super.onSaveInstanceState(state);
        if (bridge == null) return;
        state.putString("page", bridge.getWebView().getUrl());
        state.putLong("leftAt", System.currentTimeMillis());
    }

    @Override
    protected void load() {
        super.load();
        WebView view = bridge.getWebView();
        bridge.setWebViewClient(new PageClient(bridge));
        // Without these two settings a new window takes the place of the app.
        view.getSettings().setSupportMultipleWindows(true);
        view.getSettings().setJavaScriptCanOpenWindowsAutomatically(false);
        view.setWebChromeClient(new WindowClient(bridge));
    }

    private static boolean hasScheme(Uri address, String schemes) {
        return String.valueOf(address.getScheme()).matches(schemes);
    }

    private static final class PageClient extends BridgeWebViewClient {

        PageClient(Bridge bridge) {
            super(bridge);
        }

        /**
         * The phone's files have the app's origin. Shown as a document, a stranger's picture or page could read the
         * login and call the plugins.
         */
        @Override
        public WebResourceResponse shouldInterceptRequest(WebView view, WebResourceRequest request) {
            if (!isPhoneFile(request.getUrl()) || !isDocument(request)) return super.shouldInterceptRequest(view, request);
            ByteArrayInputStream nothing = new ByteArrayInputStream(new byte[0]);
            return new WebResourceResponse("text/plain", "utf-8", 403, "Forbidden", Collections.emptyMap(), nothing);
        }

        /** A frame can open another app by that app's own scheme. It needs a touch, like a new window. */
        @Override
        public boolean shouldOverrideUrlLoading(WebView view, WebResourceRequest request) {
            boolean isPage = hasScheme(request.getUrl(), "https?|data|blob");
            if (!isPage && !request.isForMainFrame() && !request.hasGesture()) return true;
            return super.shouldOverrideUrlLoading(view, request);
        }

        private static boolean isPhoneFile(Uri address) {
            String path = String.valueOf(address.getPath());
            return path.startsWith(Bridge.CAPACITOR_FILE_START) || path.startsWith(Bridge.CAPACITOR_CONTENT_START);
        }

        /** Only a navigation sends this header, also that of a frame. */
        private static boolean isDocument(WebResourceRequest request) {
            if (request.isForMainFrame()) return true;
            for (String header : request.getRequestHeaders().keySet())
                if (header.equalsIgnoreCase("Upgrade-Insecure-Requests")) return true;
            return false;
        }
    }

    /** Opens new windows in the browser: after a touch, and only web pages. */
    private static final class WindowClient extends BridgeWebChromeClient {

        WindowClient(Bridge bridge) {
            super(bridge);
        }

        @Override
        public boolean onCreateWindow(WebView view, boolean isDialog, boolean isUserGesture, Message result) {
            if (!isUserGesture) return false;
            // The address is known only to the new window itself, which is never shown.
            WebView window = new WebView(view.getContext());
            window.setWebViewClient(new WebViewClient() {
                @Override
                public boolean shouldOverrideUrlLoading(WebView opened, WebResourceRequest request) {
                    Uri address = request.getUrl();
                    if (hasScheme(address, "https?")) openInBrowser(opened, address);
                    view.post(opened::destroy); // not before this call has returned
                    return true;
                }
            });
            ((WebView.WebViewTransport) result.obj).setWebView(window);
            result.sendToTarget();
            return true;
        }

        private static void openInBrowser(WebView view, Uri address) {
            try {
                view.getContext().startActivity(new Intent(Intent.ACTION_VIEW, address));
            } catch (ActivityNotFoundException ignored) {
                // There is no browser on this phone.
            }
        }
    }
}
