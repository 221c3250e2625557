package com.app.quillory.downloads

import android.app.DownloadManager
import android.app.Notification
import android.app.NotificationChannel
import android.app.NotificationManager
import android.app.PendingIntent
import android.content.ContentValues
import android.content.Context
import android.content.Intent
import android.net.Uri
import android.os.Build
import android.os.Environment
import android.provider.MediaStore
import androidx.annotation.RequiresApi
import expo.modules.kotlin.exception.Exceptions
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition
import java.io.File
import java.io.IOException
import java.io.OutputStream

private const val CHANNEL = "downloads"

/**
 * Saves files to the phone's Downloads folder, without a permission. expo-file-system 57 can write there only after the
 * user has picked the folder. Remove this module when an Expo module can do it.
 */
class DownloadsModule : Module() {
  private val context: Context
    get() = appContext.reactContext ?: throw Exceptions.ReactContextLost()

  override fun definition() = ModuleDefinition {
    Name("Downloads")

    AsyncFunction("save") { source: Uri, name: String, type: String, notice: String? ->
      save(source, name, type, notice)
    }
  }

  /** If `notice` is given, also shows a notification with that text. Tapping the notification opens the file. */
  private fun save(source: Uri, name: String, type: String, notice: String?) {
    if (Build.VERSION.SDK_INT < Build.VERSION_CODES.Q) return saveOnOldAndroid(source, name, type, notice)
    val saved = saveToMediaStore(source, name, type)
    if (notice != null) notify(saved, name, type, notice)
  }

  private fun copy(source: Uri, target: OutputStream?) {
    val input = context.contentResolver.openInputStream(source)
    if (input == null || target == null) throw IOException("The file can't be copied to Downloads")
    input.use { target.use { input.copyTo(target) } }
  }

  @RequiresApi(Build.VERSION_CODES.Q)
  private fun saveToMediaStore(source: Uri, name: String, type: String): Uri {
    val resolver = context.contentResolver
    val entry = ContentValues()
    entry.put(MediaStore.Downloads.DISPLAY_NAME, name)
    entry.put(MediaStore.Downloads.MIME_TYPE, type)
    // Hides the file from other apps until it is complete.
    entry.put(MediaStore.Downloads.IS_PENDING, 1)
    val saved = resolver.insert(MediaStore.Downloads.EXTERNAL_CONTENT_URI, entry)
      ?: throw IOException("Downloads takes no file")
    try {
      copy(source, resolver.openOutputStream(saved))
    } catch (error: IOException) {
      resolver.delete(saved, null, null)
      throw error
    }
    entry.clear()
    entry.put(MediaStore.Downloads.IS_PENDING, 0)
    resolver.update(saved, entry, null, null)
    return saved
  }

  @RequiresApi(Build.VERSION_CODES.O)
  private fun notify(file: Uri, name: String, type: String, notice: String) {
    val manager = context.getSystemService(NotificationManager::class.java)
    val channel = NotificationChannel(CHANNEL, "Downloads", NotificationManager.IMPORTANCE_LOW)
    manager.createNotificationChannel(channel)

    val view = Intent(Intent.ACTION_VIEW).setDataAndType(file, type).addFlags(Intent.FLAG_GRANT_READ_URI_PERMISSION)
    val chooser = Intent.createChooser(view, null).addFlags(Intent.FLAG_ACTIVITY_NEW_TASK)
    val notification = Notification.Builder(context, CHANNEL)
      .setSmallIcon(android.R.drawable.stat_sys_download_done)
      .setContentTitle(name)
      .setContentText(notice)
      .setContentIntent(PendingIntent.getActivity(context, file.hashCode(), chooser, PendingIntent.FLAG_IMMUTABLE))
      .setAutoCancel(true)
      .build()
    manager.notify(file.toString(), 0, notification)
  }

  /**
   * Android 9 and older have no `MediaStore.Downloads`. There the file is kept in the app's own folder and registered
   * as a download, for which the system always shows a notification. Remove when the app requires Android 10.
   */
  @Suppress("DEPRECATION")
  private fun saveOnOldAndroid(source: Uri, name: String, type: String, notice: String?) {
    val file = File(context.getExternalFilesDir(Environment.DIRECTORY_DOWNLOADS), name)
    copy(source, file.outputStream())
    val downloads = context.getSystemService(Context.DOWNLOAD_SERVICE) as DownloadManager
    downloads.addCompletedDownload(name, notice ?: name, false, type, file.path, file.length(), true)
  }
}
