import ExpoModulesCore

/// The voice shortcut that the user invoked last, until JavaScript takes it. If the shortcut launches the app,
/// JavaScript isn't running yet. Use this enum on the main thread only.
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
