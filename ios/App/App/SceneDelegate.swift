import UIKit
import Capacitor
import WebKit

/// The app shows other people's web pages in frames. Capacitor lets every frame call the plugins, which read the
/// app's files and can replace its code, so only the main frame's calls are passed on.
final class AppViewController: CAPBridgeViewController {
    override func capacitorDidLoad() {
        bridge?.registerPluginInstance(DocumentFilter())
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

/// The phone's files have the app's origin. Shown as a document, a stranger's picture could read the login and reach
/// the main frame. Capacitor asks its plugins before each navigation.
final class DocumentFilter: CAPInstancePlugin, CAPBridgedPlugin {
    let identifier = "DocumentFilter"
    let jsName = "DocumentFilter"
    let pluginMethods: [CAPPluginMethod] = []

    override func shouldOverrideLoad(_ navigationAction: WKNavigationAction) -> NSNumber? {
        let path = navigationAction.request.url?.path ?? ""
        return path.starts(with: CapacitorBridge.fileStartIdentifier) ? true : nil
    }
}

class SceneDelegate: UIResponder, UIWindowSceneDelegate {
    var window: UIWindow?

    func scene(_ scene: UIScene, willConnectTo session: UISceneSession, options connectionOptions: UIScene.ConnectionOptions) {
        guard let windowScene = scene as? UIWindowScene else { return }

        window = UIWindow(windowScene: windowScene)
        window?.rootViewController = AppViewController()
        window?.makeKeyAndVisible()

        SceneDelegateProxy.shared.scene(scene, willConnectTo: session, options: connectionOptions)
    }

    func scene(_ scene: UIScene, openURLContexts URLContexts: Set<UIOpenURLContext>) {
        SceneDelegateProxy.shared.scene(scene, openURLContexts: URLContexts)
    }

    func scene(_ scene: UIScene, continue userActivity: NSUserActivity) {
        // The WeChat plugin hears of its answers only if the app passes them on.
        NotificationCenter.default.post(name: Notification.Name("capacitorContinueUserActivity"), object: ["userActivity": userActivity])
        SceneDelegateProxy.shared.scene(scene, continue: userActivity)
    }
}
