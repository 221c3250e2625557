const { AndroidConfig, CodeGenerator, withAndroidManifest, withMainActivity } = require('expo/config-plugins')

/**
 * Android starts a restored task, or one picked from the recent apps, with the intent that first launched it. The
 * share, notification or quick action in it has been dealt with. A new one comes through `onNewIntent`.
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

/** Google Play fetches the model that reads payment cards together with the app, not at the first scan. */
const withTextModel = (config) =>
  withAndroidManifest(config, (mod) => {
    const application = AndroidConfig.Manifest.getMainApplicationOrThrow(mod.modResults)
    AndroidConfig.Manifest.addMetaDataItemToMainApplication(application, 'com.google.mlkit.vision.DEPENDENCIES', 'ocr')
    return mod
  })

module.exports = (config) => withTextModel(withUsedIntentDropped(config))
