import android.content.Context;
import com.facebook.react.modules.network.OkHttpClientProvider;
import java.io.IOException;
import okhttp3.ConnectionPool;
import okhttp3.HttpUrl;
import okhttp3.Interceptor;
import okhttp3.MediaType;
import okhttp3.OkHttpClient;
import okhttp3.Request;
import okhttp3.RequestBody;
import okhttp3.Response;
import okio.BufferedSink;

/**
 * When a connection breaks, the HTTP client sends a request again by itself. A save whose answer was lost would then be two
 * records. What the app has marked goes once only, and by a new connection: the client learns that one which has rested is
 * broken only after it has sent something.
 */
public final class SendOnce {
  /** The mark that src/platform/connection.ts sets. */
  private static final String MARK = "Send-Once";

  public static void start(Context context) {
    OkHttpClientProvider.setOkHttpClientFactory(() -> makeClient(context));
  }

  private static OkHttpClient makeClient(Context context) {
    ConnectionPool connections = new ConnectionPool();
    return OkHttpClientProvider.createClientBuilder(context)
        .connectionPool(connections)
        .addInterceptor(
            chain -> {
              Request request = chain.request();
              if (request.header(MARK) == null) return chain.proceed(request);
              connections.evictAll(); // Ends those that rest; no other call is disturbed.
              Request.Builder once = request.newBuilder().removeHeader(MARK);
              return proceed(chain, once.method(request.method(), new OneShot(request.body())));
            })
        .build();
  }

  /** The client itself does not follow a server that has moved: the request would go again. But there nobody has taken it. */
  private static Response proceed(Interceptor.Chain chain, Request.Builder once) throws IOException {
    Response answer = chain.proceed(once.build());
    for (int moves = 0; moves < 20 && (answer.code() == 307 || answer.code() == 308); moves++) {
      HttpUrl place = answer.request().url().resolve(answer.header("Location", ""));
      if (place == null) break;
      answer.close();
      answer = chain.proceed(once.url(place).build());
    }
    return answer;
  }

  private static final class OneShot extends RequestBody {
    private final RequestBody body;

    OneShot(RequestBody body) {
      this.body = body;
    }

    @Override
    public boolean isOneShot() {
      return true;
    }

    @Override
    public MediaType contentType() {
      return body.contentType();
    }

    @Override
    public long contentLength() throws IOException {
      return body.contentLength();
    }

    @Override
    public void writeTo(BufferedSink sink) throws IOException {
      body.writeTo(sink);
    }
  }
}
