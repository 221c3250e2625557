package com.app.quillory.onceonly

import android.app.Application
import android.content.Context
import com.facebook.react.modules.network.OkHttpClientFactory
import com.facebook.react.modules.network.OkHttpClientProvider
import expo.modules.core.interfaces.ApplicationLifecycleListener
import expo.modules.core.interfaces.Package
import okhttp3.ConnectionPool

/**
 * Adds the interceptor to every HTTP client of React Native and Expo. They take their clients from this factory as soon
 * as the first module is created, so it is set when the application starts.
 */
class OnceOnlyPackage : Package {
  override fun createApplicationLifecycleListeners(context: Context): List<ApplicationLifecycleListener> =
    listOf(object : ApplicationLifecycleListener {
      override fun onCreate(application: Application) =
        OkHttpClientProvider.setOkHttpClientFactory(OkHttpClientFactory {
          val connections = ConnectionPool()
          // Expo's `fetch` relies on the cookie jar of this builder. It has no disk cache, so no reply outlives a session.
          OkHttpClientProvider.createClientBuilder()
            .connectionPool(connections)
            .addInterceptor(OnceOnlyInterceptor(connections))
            .build()
        })
    })
}
