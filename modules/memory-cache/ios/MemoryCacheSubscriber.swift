import ExpoModulesCore

/// Lets iOS cache the server's replies in memory only: on the disk they would outlive the session. Android heeds the
/// `Cache-Control` header of our requests, iOS only that of the replies.
public class MemoryCacheSubscriber: ExpoAppDelegateSubscriber {
  public func application(
    _ application: UIApplication,
    didFinishLaunchingWithOptions launchOptions: [UIApplication.LaunchOptionsKey: Any]? = nil
  ) -> Bool {
    URLCache.shared = URLCache(memoryCapacity: 4_000_000, diskCapacity: 0)
    return true
  }
}
