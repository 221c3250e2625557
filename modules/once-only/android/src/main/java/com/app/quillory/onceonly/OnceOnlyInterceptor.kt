package com.app.quillory.onceonly

import okhttp3.ConnectionPool
import okhttp3.Interceptor
import okhttp3.MediaType
import okhttp3.RequestBody
import okhttp3.Response
import okio.BufferedSink

/** The app adds this header to requests that must not be sent twice: see `src/platform/onceOnlyHeader.ts`. */
private const val HEADER = "Quillory-Once-Only"

/**
 * Keeps OkHttp from repeating the requests that have the header. OkHttp 4.9, which React Native 0.86 uses, repeats a
 * request by itself when the connection breaks, when the host has a second address, and after a 503 with
 * `Retry-After: 0`. It never repeats a request whose body can be written only once, so this class declares the body as
 * such. Remove when React Native has an option for requests that mustn't be repeated.
 */
internal class OnceOnlyInterceptor(private val connections: ConnectionPool) : Interceptor {
  override fun intercept(chain: Interceptor.Chain): Response {
    val request = chain.request()
    if (request.header(HEADER) == null) return chain.proceed(request)

    // The server may have closed an idle connection, on which this request would fail without a retry. So idle
    // connections are dropped, and the request opens a new one.
    connections.evictAll()
    val once = request.newBuilder().removeHeader(HEADER).method(request.method, request.body?.let { OneShotBody(it) })
    return chain.proceed(once.build())
  }
}

private class OneShotBody(private val body: RequestBody) : RequestBody() {
  override fun contentType(): MediaType? = body.contentType()
  override fun contentLength(): Long = body.contentLength()
  override fun isOneShot() = true
  override fun writeTo(sink: BufferedSink) = body.writeTo(sink)
}
