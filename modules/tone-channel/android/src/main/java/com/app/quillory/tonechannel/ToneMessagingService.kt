package com.app.quillory.tonechannel

import android.content.Intent
import expo.modules.notifications.service.ExpoFirebaseMessagingService

/**
 * Shows every push in the channel of the tone that the user chose, whichever channel the server names. On Android the
 * sound belongs to the channel and can't be changed later, not even by deleting the channel and creating it again. So
 * each push gets another channel. That may go when the server names the channel of the user's tone.
 *
 * While nobody is signed in, no channel is chosen, and every push is dropped. A user who signs out without a connection
 * stays registered at the server, which goes on sending the messages of that user's customers.
 */
class ToneMessagingService : ExpoFirebaseMessagingService() {
  // Overrides this method because Firebase doesn't call `onMessageReceived` for notifications in the background.
  override fun handleIntent(intent: Intent) {
    val channel = tonePreferences(this).getString(CHANNEL, null)
    if (channel == null) {
      // Firebase acknowledges a message of an unknown type and shows nothing. Without the acknowledgement Google Play
      // services might deliver the push again, after the next sign-in.
      intent.putExtra("message_type", "dropped")
    } else {
      // Firebase shows notification messages, expo-notifications shows data messages. Each reads another key.
      intent.putExtra("gcm.n.android_channel_id", channel)
      intent.putExtra("channelId", channel)
      // Android 7 has no channels, so the sound itself is set. Firebase expects the sound's file name without its
      // extension, which is also the name of the channel.
      intent.putExtra("gcm.n.sound2", if (channel == "none") "" else channel)
    }
    super.handleIntent(intent)
  }
}
