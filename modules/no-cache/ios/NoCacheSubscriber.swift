import ExpoModulesCore

/// Turns off the HTTP cache of iOS, which keeps replies on the disk. The server's would outlive the session there.
public class NoCacheSubscriber: ExpoAppDelegateSubscriber {
  public func application(
    _ application: UIApplication,
    didFinishLaunchingWithOptions launchOptions: [UIApplication.LaunchOptionsKey: Any]? = nil
  ) -> Bool {
    URLCache.shared = URLCache(memoryCapacity: 0, diskCapacity: 0)
    return true
  }
}
