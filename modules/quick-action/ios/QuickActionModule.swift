import ExpoModulesCore

/// The quick action that was chosen last. At a cold start it is chosen before JavaScript runs, so it waits here.
/// For the main thread only.
enum Chosen {
  static var type: String?
  static var onChange: (() -> Void)?
}

/// The subscriber of expo-quick-actions finds the launching action only without scenes.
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
