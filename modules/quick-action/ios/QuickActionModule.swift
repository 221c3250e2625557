import ExpoModulesCore

/// The quick action that the user chose last, until JavaScript takes it. If the action launches the app, JavaScript
/// isn't running yet. Use this enum on the main thread only.
enum Chosen {
  static var type: String?
  static var onChange: (() -> Void)?
}

/// Stores the chosen quick action for JavaScript. expo-quick-actions 6.0.2 reads the action that launched the app from
/// the launch options, where iOS doesn't put it in an app with scenes. Remove this module when both the iOS and the
/// Android part of the library are fixed (see `QuickActionPackage.kt`).
public class QuickActionSubscriber: ExpoAppDelegateSubscriber {
  public func application(
    _ application: UIApplication,
    performActionFor shortcutItem: UIApplicationShortcutItem,
    completionHandler: @escaping (Bool) -> Void
  ) {
    Chosen.type = shortcutItem.type
    Chosen.onChange?()
    completionHandler(true)
  }
}

public class QuickActionModule: Module {
  public func definition() -> ModuleDefinition {
    Name("QuickAction")

    Events("onInvoked")

    AsyncFunction("takeInvoked") { () -> String? in
      Chosen.onChange = { [weak self] in self?.sendEvent("onInvoked") }
      let type = Chosen.type
      Chosen.type = nil
      return type
    }.runOnQueue(.main)
  }
}
