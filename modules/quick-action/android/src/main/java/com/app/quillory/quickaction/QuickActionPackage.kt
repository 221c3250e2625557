package com.app.quillory.quickaction

import android.app.Activity
import android.content.Context
import android.content.Intent
import android.os.Bundle
import expo.modules.core.interfaces.Package
import expo.modules.core.interfaces.ReactActivityLifecycleListener
import expo.modules.quickactions.ExpoQuickActionsModule

/**
 * The quick action that was chosen last. At a cold start it is chosen before JavaScript runs, so it waits here.
 * For the main thread only.
 */
internal object Chosen {
  var type: String? = null
  var onChange: (() -> Unit)? = null
}

/** expo-quick-actions loses an action that reaches a restored task before JavaScript runs. */
class QuickActionPackage : Package {
  override fun createReactActivityLifecycleListeners(activityContext: Context): List<ReactActivityLifecycleListener> =
    listOf(QuickActionListener())
}

private class QuickActionListener : ReactActivityLifecycleListener {
  override fun onCreate(activity: Activity, savedInstanceState: Bundle?) = keep(activity.intent)

  override fun onNewIntent(intent: Intent): Boolean {
    keep(intent)
    return false
  }

  private fun keep(intent: Intent?) {
    val action = intent?.let { ExpoQuickActionsModule.convertShortcutIntent(it) } ?: return
    Chosen.type = action.id
    Chosen.onChange?.invoke()
  }
}
