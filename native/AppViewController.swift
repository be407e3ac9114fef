import WebKit

/// The app shows other people's web pages in frames. Capacitor lets every frame call the plugins, which read the
/// app's files and can replace its code, so only the main frame's calls are passed on.
final class AppViewController: CAPBridgeViewController {
    override func capacitorDidLoad() {
        guard let handler = webView?.navigationDelegate as? WebViewDelegationHandler else { return }
        handler.contentController.removeScriptMessageHandler(forName: "bridge")
        handler.contentController.add(MainFrameFilter(handler), name: "bridge")
    }
}

final class MainFrameFilter: NSObject, WKScriptMessageHandler {
    private weak var handler: WebViewDelegationHandler?

    init(_ handler: WebViewDelegationHandler) {
        self.handler = handler
        super.init()
    }

    func userContentController(_ controller: WKUserContentController, didReceive message: WKScriptMessage) {
        if message.frameInfo.isMainFrame { handler?.userContentController(controller, didReceive: message) }
    }
}
