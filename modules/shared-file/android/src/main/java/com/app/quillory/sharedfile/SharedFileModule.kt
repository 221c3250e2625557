package com.app.quillory.sharedfile

import android.content.Intent
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition
import expo.modules.sharing.SharingSingleton

private const val PLAIN_TEXT = "text/plain"

/** expo-sharing takes every share of plain text for words, and drops a `.txt` file. Remove when that is mended. */
class SharedFileModule : Module() {
  override fun definition() = ModuleDefinition {
    Name("SharedFile")

    Function("uncover") {
      val share = SharingSingleton.intent
      share != null && uncover(share)
    }
  }

  /** Gives a file of text a type under which the library reads it, and says whether the share is a file of any kind. */
  private fun uncover(share: Intent): Boolean {
    val hasWords = !share.getStringExtra(Intent.EXTRA_TEXT).isNullOrBlank()
    if (share.type == PLAIN_TEXT && !hasWords && share.hasExtra(Intent.EXTRA_STREAM)) share.type = "text/txt"
    return share.type != PLAIN_TEXT
  }
}
