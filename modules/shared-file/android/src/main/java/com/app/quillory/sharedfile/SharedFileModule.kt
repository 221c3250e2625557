package com.app.quillory.sharedfile

import android.content.Intent
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition
import expo.modules.sharing.SharingSingleton

private const val PLAIN_TEXT = "text/plain"

/**
 * Lets the app receive `.txt` files. expo-sharing 57 expects a message in every share of the type "text/plain", and so
 * ignores a file of that type. Remove when that is fixed.
 */
class SharedFileModule : Module() {
  override fun definition() = ModuleDefinition {
    Name("SharedFile")

    Function("detectFile") {
      val share = SharingSingleton.intent
      share != null && detectFile(share)
    }
  }

  /**
   * Returns whether the share is a file of any kind. If it is a text file, also changes its type to one with which
   * expo-sharing reads it as a file.
   */
  private fun detectFile(share: Intent): Boolean {
    val hasText = !share.getStringExtra(Intent.EXTRA_TEXT).isNullOrBlank()
    if (share.type == PLAIN_TEXT && !hasText && share.hasExtra(Intent.EXTRA_STREAM)) share.type = "text/txt"
    return share.type != PLAIN_TEXT
  }
}
