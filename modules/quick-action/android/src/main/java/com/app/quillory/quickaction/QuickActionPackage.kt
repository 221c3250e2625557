package com.app.quillory.quickaction

import android.app.Activity
import android.content.Context
import android.content.Intent
import android.os.Bundle
import expo.modules.core.interfaces.Package
import expo.modules.core.interfaces.ReactActivityLifecycleListener
import expo.modules.quickactions.ExpoQuickActionsModule

/**
 * The quick action that the user chose last, until JavaScript takes it. If the action launches the app, JavaScript
 * isn't running yet. Use this object on the main thread only.
 */
internal object Chosen {
  var type: String? = null
  var onChange: (() -> Unit)? = null
}

/**
 * Stores the chosen quick action for JavaScript. expo-quick-actions 6.0.2 loses an action that arrives through
 * `onNewIntent` before JavaScript runs, as happens when Android restores the app. Remove this module when both the
 * Android and the iOS part of the library are fixed (see `QuickActionModule.swift`).
 */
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
