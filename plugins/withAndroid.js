const { AndroidConfig, CodeGenerator, withAndroidManifest, withMainActivity } = require('expo/config-plugins')

/**
 * When Android restores the app, or the user picks it from the recent apps, it passes the intent that first launched
 * the app again. Its share, notification or quick action has been handled by then, so this code drops it. New intents
 * still arrive through `onNewIntent`.
 */
const dropUsedIntent = `    val isFromRecents = (intent.flags and android.content.Intent.FLAG_ACTIVITY_LAUNCHED_FROM_HISTORY) != 0
    if (savedInstanceState != null || isFromRecents) intent = android.content.Intent()`

const withUsedIntentDropped = (config) =>
  withMainActivity(config, (mod) => {
    mod.modResults.contents = CodeGenerator.mergeContents({
      src: mod.modResults.contents,
      newSrc: dropUsedIntent,
      tag: 'quillory-used-intent',
      anchor: /super\.onCreate\(/,
      offset: 0,
      comment: '//',
    }).contents
    return mod
  })

/** Makes Google Play download the ML Kit model that reads payment cards with the app, instead of at the first scan. */
const withTextModel = (config) =>
  withAndroidManifest(config, (mod) => {
    const application = AndroidConfig.Manifest.getMainApplicationOrThrow(mod.modResults)
    AndroidConfig.Manifest.addMetaDataItemToMainApplication(application, 'com.google.mlkit.vision.DEPENDENCIES', 'ocr')
    return mod
  })

module.exports = (config) => withTextModel(withUsedIntentDropped(config))
