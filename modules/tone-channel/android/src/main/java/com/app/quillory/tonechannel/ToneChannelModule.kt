package com.app.quillory.tonechannel

import android.content.Context
import android.content.SharedPreferences
import expo.modules.kotlin.exception.Exceptions
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition

internal const val CHANNEL = "channel"

/** Most notifications come while no JavaScript runs, so the choice is kept where the service can read it. */
internal fun choices(context: Context): SharedPreferences = context.getSharedPreferences("tone", Context.MODE_PRIVATE)

class ToneChannelModule : Module() {
  override fun definition() = ModuleDefinition {
    Name("ToneChannel")

    // Without a channel no push is shown.
    Function("choose") { channel: String? ->
      val context = appContext.reactContext ?: throw Exceptions.ReactContextLost()
      choices(context).edit().putString(CHANNEL, channel).apply()
    }
  }
}
