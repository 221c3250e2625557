import ExpoModulesCore

/// The shortcut that was invoked last. It waits here for JavaScript, which at a cold start comes later. Main thread only.
enum Invoked {
  static var activityType: String?
  static var onChange: (() -> Void)?
}

public class VoiceShortcutsSubscriber: ExpoAppDelegateSubscriber {
  public func application(
    _ application: UIApplication,
    continue userActivity: NSUserActivity,
    restorationHandler: @escaping ([UIUserActivityRestoring]?) -> Void
  ) -> Bool {
    let ours = Bundle.main.object(forInfoDictionaryKey: "NSUserActivityTypes") as? [String] ?? []
    guard ours.contains(userActivity.activityType) else { return false }
    Invoked.activityType = userActivity.activityType
    Invoked.onChange?()
    return true
  }
}
