package com.app.quillory.tonechannel

import android.content.Intent
import expo.modules.notifications.service.ExpoFirebaseMessagingService

/**
 * Sends every push to the channel of the chosen tone, whichever the server names. A channel's sound can't be changed,
 * not even by deleting it and making it anew, so it is the message that has to change.
 *
 * No channel is chosen while nobody is signed in, and pushes are dropped. A sign-out without a connection can't tell
 * the server, which goes on sending what customers write to the last user.
 */
class ToneMessagingService : ExpoFirebaseMessagingService() {
  // Not `onMessageReceived`: in the background Firebase shows a notification message without calling that.
  override fun handleIntent(intent: Intent) {
    val channel = choices(this).getString(CHANNEL, null)
    if (channel == null) {
      // Firebase acknowledges a message of an unknown type and shows nothing. Without the acknowledgement Google Play
      // services might deliver the push again, after the next sign-in.
      intent.putExtra("message_type", "dropped")
    } else {
      // Firebase shows notification messages, expo-notifications data messages, and each has its own key.
      intent.putExtra("gcm.n.android_channel_id", channel)
      intent.putExtra("channelId", channel)
      // Android 7 has no channels. Firebase finds a sound only by its name without the ending, which is the channel's.
      intent.putExtra("gcm.n.sound2", if (channel == "none") "" else channel)
    }
    super.handleIntent(intent)
  }
}
