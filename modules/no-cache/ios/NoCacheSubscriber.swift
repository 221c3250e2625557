import ExpoModulesCore

/// Turns off the HTTP cache of iOS. The cache writes replies to the disk, where customers' data would remain after the
/// user has signed out. Remove when the server sends `Cache-Control: no-store` with its replies.
public class NoCacheSubscriber: ExpoAppDelegateSubscriber {
  public func application(
    _ application: UIApplication,
    didFinishLaunchingWithOptions launchOptions: [UIApplication.LaunchOptionsKey: Any]? = nil
  ) -> Bool {
    URLCache.shared = URLCache(memoryCapacity: 0, diskCapacity: 0)
    return true
  }
}
