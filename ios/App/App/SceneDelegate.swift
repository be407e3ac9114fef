import UIKit
import Capacitor
import WebKit

/// The app shows other people's web pages in frames. Capacitor lets every frame call the plugins, which read the
/// app's files and can replace its code, so only the main frame's calls are passed on.
final class AppViewController: CAPBridgeViewController {
    /// Opens in place of the home tab.
    var firstPage: URL?

    override func viewDidLoad() {
        super.viewDidLoad()
        if let firstPage { webView?.load(URLRequest(url: firstPage)) }
    }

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
    private static let pageLasts: TimeInterval = 30 * 60

    var window: UIWindow?
    private let app = AppViewController()

    func scene(_ scene: UIScene, willConnectTo session: UISceneSession, options connectionOptions: UIScene.ConnectionOptions) {
        guard let windowScene = scene as? UIWindowScene else { return }

        let left = session.stateRestorationActivity?.userInfo
        if let leftAt = left?["leftAt"] as? Date, leftAt.timeIntervalSinceNow > -Self.pageLasts {
            app.firstPage = left?["page"] as? URL
        }

        window = UIWindow(windowScene: windowScene)
        window?.rootViewController = app
        window?.makeKeyAndVisible()

        SceneDelegateProxy.shared.scene(scene, willConnectTo: session, options: connectionOptions)
    }

    /// Phones end the app behind WeChat. It then comes back at the page that was open, where the user finds what he has
    /// entered. Later it starts at the home tab, as it does after he has closed it himself: iOS then forgets this.
    func stateRestorationActivity(for scene: UIScene) -> NSUserActivity? {
        guard let page = app.webView?.url else { return nil }
        let activity = NSUserActivity(activityType: "openPage")
        activity.userInfo = ["page": page, "leftAt": Date()]
        return activity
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
