package com.app.quillory.onceonly

import android.app.Application
import android.content.Context
import com.facebook.react.modules.network.OkHttpClientFactory
import com.facebook.react.modules.network.OkHttpClientProvider
import expo.modules.core.interfaces.ApplicationLifecycleListener
import expo.modules.core.interfaces.Package
import okhttp3.ConnectionPool

/**
 * Adds `OnceOnlyInterceptor` to every HTTP client of React Native and Expo. Both create their clients with this
 * factory, the first client together with the first native module. So the factory is set when the application starts.
 */
class OnceOnlyPackage : Package {
  override fun createApplicationLifecycleListeners(context: Context): List<ApplicationLifecycleListener> =
    listOf(object : ApplicationLifecycleListener {
      override fun onCreate(application: Application) =
        OkHttpClientProvider.setOkHttpClientFactory(OkHttpClientFactory {
          val connections = ConnectionPool()
          // `createClientBuilder` sets the cookie jar that Expo's `fetch` needs. It sets no disk cache, so no reply
          // remains on the phone after the user has signed out.
          OkHttpClientProvider.createClientBuilder()
            .connectionPool(connections)
            .addInterceptor(OnceOnlyInterceptor(connections))
            .build()
        })
    })
}
