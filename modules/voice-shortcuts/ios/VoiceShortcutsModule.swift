import ExpoModulesCore
import Intents
import IntentsUI

/// Our own, because Expo 57 has no module for Siri shortcuts. Remove when there is one.
struct VoiceShortcut: Record {
  @Field var activityType: String = ""
  @Field var persistentIdentifier: String = ""
  @Field var title: String = ""
  @Field var suggestedInvocationPhrase: String = ""
  @Field var keywords: [String] = []

  func toActivity() -> NSUserActivity {
    let activity = NSUserActivity(activityType: activityType)
    activity.persistentIdentifier = persistentIdentifier
    activity.title = title
    activity.suggestedInvocationPhrase = suggestedInvocationPhrase
    activity.keywords = Set(keywords)
    activity.isEligibleForHandoff = true
    activity.isEligibleForPublicIndexing = true
    activity.isEligibleForSearch = true
    activity.isEligibleForPrediction = true
    activity.needsSave = true
    return activity
  }
}

/// Closes the system's sheet for adding a shortcut, which doesn't close by itself.
final class SheetCloser: NSObject, INUIAddVoiceShortcutViewControllerDelegate {
  func addVoiceShortcutViewController(
    _ controller: INUIAddVoiceShortcutViewController,
    didFinishWith voiceShortcut: INVoiceShortcut?,
    error: Error?
  ) {
    controller.dismiss(animated: true)
  }

  func addVoiceShortcutViewControllerDidCancel(_ controller: INUIAddVoiceShortcutViewController) {
    controller.dismiss(animated: true)
  }
}

public class VoiceShortcutsModule: Module {
  /// Keeps the donated activities in memory: iOS forgets an activity that is released before it has been indexed.
  private var donated: [String: NSUserActivity] = [:]
  private var closer: SheetCloser?

  public func definition() -> ModuleDefinition {
    Name("VoiceShortcuts")

    Events("onInvoked")

    AsyncFunction("takeInvoked") { () -> String? in
      Invoked.onChange = { [weak self] in self?.sendEvent("onInvoked") }
      let activityType = Invoked.activityType
      Invoked.activityType = nil
      return activityType
    }.runOnQueue(.main)

    AsyncFunction("suggest") { (shortcuts: [VoiceShortcut]) in
      INVoiceShortcutCenter.shared.setShortcutSuggestions(shortcuts.map { INShortcut(userActivity: $0.toActivity()) })
    }.runOnQueue(.main)

    AsyncFunction("donate") { (shortcut: VoiceShortcut) in
      let activity = shortcut.toActivity()
      self.donated[shortcut.activityType] = activity
      activity.becomeCurrent()
    }.runOnQueue(.main)

    AsyncFunction("present") { (shortcut: VoiceShortcut) in
      let sheet = INUIAddVoiceShortcutViewController(shortcut: INShortcut(userActivity: shortcut.toActivity()))
      self.closer = self.closer ?? SheetCloser()
      sheet.delegate = self.closer
      sheet.modalPresentationStyle = .formSheet
      self.appContext?.utilities?.currentViewController()?.present(sheet, animated: true)
    }.runOnQueue(.main)
  }
}
