import android.content.Context
import com.facebook.react.modules.network.OkHttpClientFactory
import com.facebook.react.modules.network.OkHttpClientProvider
import okhttp3.Interceptor
import okhttp3.OkHttpClient
import okhttp3.RequestBody
import okhttp3.Response
import okio.BufferedSink

/**
 * When a connection breaks, the HTTP client sends a request again by itself where the server has a second address. A save
 * whose answer was lost would then be two records. A body that can be sent once only keeps it from that.
 */
class SendOnce(private val context: Context) : OkHttpClientFactory {
  override fun createNewNetworkModuleClient(): OkHttpClient =
    OkHttpClientProvider.createClientBuilder(context).addInterceptor(OneShot).build()

  private object OneShot : Interceptor {
    override fun intercept(chain: Interceptor.Chain): Response {
      val request = chain.request()
      val body = request.body ?: return chain.proceed(request)
      return chain.proceed(request.newBuilder().method(request.method, OneShotBody(body)).build())
    }
  }

  private class OneShotBody(private val body: RequestBody) : RequestBody() {
    override fun contentType() = body.contentType()

    override fun contentLength() = body.contentLength()

    override fun isOneShot() = true

    override fun writeTo(sink: BufferedSink) = body.writeTo(sink)
  }
}
