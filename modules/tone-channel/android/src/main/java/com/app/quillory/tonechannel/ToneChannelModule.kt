package com.app.quillory.tonechannel

import android.content.Context
import android.content.SharedPreferences
import expo.modules.kotlin.exception.Exceptions
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition

internal const val CHANNEL = "channel"

/**
 * Holds the notification channel of the tone that the user chose. It is stored natively because `ToneMessagingService`
 * needs it while no JavaScript runs.
 */
internal fun tonePreferences(context: Context): SharedPreferences =
  context.getSharedPreferences("tone", Context.MODE_PRIVATE)

class ToneChannelModule : Module() {
  override fun definition() = ModuleDefinition {
    Name("ToneChannel")

    // Without a channel (null), every push is dropped.
    Function("choose") { channel: String? ->
      val context = appContext.reactContext ?: throw Exceptions.ReactContextLost()
      tonePreferences(context).edit().putString(CHANNEL, channel).apply()
    }
  }
}
