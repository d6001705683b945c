import android.content.Context;
import com.facebook.react.modules.network.OkHttpClientProvider;
import java.io.IOException;
import okhttp3.ConnectionPool;
import okhttp3.MediaType;
import okhttp3.OkHttpClient;
import okhttp3.Request;
import okhttp3.RequestBody;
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
              return chain.proceed(once.method(request.method(), new OneShot(request.body())).build());
            })
        .build();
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
