package com.app.quillory.onceonly

import okhttp3.ConnectionPool
import okhttp3.Interceptor
import okhttp3.MediaType
import okhttp3.RequestBody
import okhttp3.Response
import okio.BufferedSink

/** The app sets it on writes that must not be done twice (src/platform/onceOnlyHeader.ts). */
private const val HEADER = "Quillory-Once-Only"

/**
 * OkHttp repeats a request by itself when its connection breaks, when the host has a second address, and after a 503
 * with `Retry-After: 0`. It never repeats one whose body can be written only once.
 */
internal class OnceOnlyInterceptor(private val connections: ConnectionPool) : Interceptor {
  override fun intercept(chain: Interceptor.Chain): Response {
    val request = chain.request()
    if (request.header(HEADER) == null) return chain.proceed(request)

    // The server may have closed an idle connection. Without a second try the write would fail on it.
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
