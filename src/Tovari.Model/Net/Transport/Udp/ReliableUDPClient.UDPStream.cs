namespace Tovari;

public sealed partial class ReliableUDPClient
{
    /// <summary>
    /// The connection as a stream of bytes. It can only be read after <see cref="RegisterToRead"/>; otherwise the client's callback receives
    /// the messages. Readers must not rely on the bounds of messages, because one write may be sent as several.
    /// </summary>
    public sealed class UDPStream(ReliableUDPClient client) : Stream
    {
        private const int INITIAL_BUFF_SIZE = 8192;

        /// <summary>How often a waiting read checks whether the connection has been closed, in milliseconds.</summary>
        private const int CLOSED_CHECK_INTERVAL = 100;

        /// <summary>The number of unread bytes at which no more messages are accepted, so that the peer has to wait.</summary>
        private const int MAX_UNREAD_BYTES = 1 << 20;

        private readonly object gate = new();
        private readonly Queue<CallbackData> callbackDataQueue = new();
        private byte[] buff = [];
        private int startPos;

        /// <summary>The number of unread bytes, not the length of the buffer.</summary>
        private int buffSize;
        private bool canRead;
        private bool isCompletingRead;

        public override bool CanRead => canRead;

        public override bool CanSeek => false;

        public override bool CanWrite => true;

        public override long Length => throw new NotImplementedException();

        public override long Position
        {
            get => throw new NotImplementedException();
            set => throw new NotImplementedException();
        }

        internal bool IsFull
        {
            get
            {
                lock (gate)
                    return buffSize >= MAX_UNREAD_BYTES;
            }
        }

        /// <summary>Starts to collect received data. Returns the callback to which the client must pass its messages.</summary>
        public Action<PartialByteArray> RegisterToRead()
        {
            buff = new byte[INITIAL_BUFF_SIZE];
            canRead = true;
            return OnReceived;
        }

        public override void Flush()
        {
        }

        public override long Seek(long offset, SeekOrigin origin) => throw new NotImplementedException();

        public override void SetLength(long value) => throw new NotImplementedException();

        public override void Write(byte[] buffer, int offset, int count)
        {
            if (!client.WriteStream(buffer.AsSpan(offset, count)))
                throw new EndOfStreamException();
        }

        /// <summary>Waits for data. Returns 0 at the end of the stream.</summary>
        public override int Read(byte[] buffer, int offset, int count)
        {
            if (!canRead)
                throw new InvalidOperationException("UDPStream not in readable mode");
            bool hasMadeRoom;
            int length;
            lock (gate)
            {
                while (buffSize == 0)
                {
                    if (client.Closed)
                        return 0;
                    Monitor.Wait(gate, CLOSED_CHECK_INTERVAL);
                }
                (length, hasMadeRoom) = ReadBuffered(buffer.AsSpan(offset, count));
            }
            if (hasMadeRoom)
                client.DeliverWaitingMessages();
            return length;
        }

        /// <summary>The number of bytes is in the result that the callback receives, not in the returned one.</summary>
        public override IAsyncResult BeginRead(byte[] buffer, int offset, int count, AsyncCallback? callback, object? state)
        {
            if (buffer == null || count <= 0)
            {
                LogService.LogWarning($"Invalid UDPStream::BeginRead? {count} ... {buffer}");
                return new InternalAsyncResult(state, 0);
            }
            lock (gate)
                callbackDataQueue.Enqueue(new CallbackData(buffer, offset, count, callback, state));
            TryProcessData();
            return new InternalAsyncResult(state, 0);
        }

        public override int EndRead(IAsyncResult asyncResult) => ((InternalAsyncResult)asyncResult).len;

        /// <summary>If writing fails, only the result that the callback receives shows it, not the returned one.</summary>
        public override IAsyncResult BeginWrite(byte[] buffer, int offset, int count, AsyncCallback? callback, object? state)
        {
            var written = count;
            try
            {
                Write(buffer, offset, count);
            }
            catch (Exception error)
            {
                LogService.LogWarning("Exception at UDPStream::BeginWrite: " + error.Message);
                written = -1;
            }
            callback?.Invoke(new InternalAsyncResult(state, written));
            return new InternalAsyncResult(state, 0);
        }

        public override void EndWrite(IAsyncResult asyncResult)
        {
            if (((InternalAsyncResult)asyncResult).len < 0)
                throw new EndOfStreamException();
        }

        protected override void Dispose(bool disposing)
        {
            client.Close();
            base.Dispose(disposing);
        }

        private void OnReceived(PartialByteArray arr)
        {
            if (arr.buff == null)
            {
                Dispose();
                TryProcessData();
                return;
            }
            lock (gate)
            {
                Append(arr.AsSpan());
                Monitor.Pulse(gate);
            }
            TryProcessData();
        }

        private void TryProcessData()
        {
            while (TryProcessDataOnce())
            {
            }
        }

        /// <summary>
        /// Completes the oldest read request, with 0 bytes at the end of the stream. Only one thread at a time does so, which keeps the
        /// callbacks in order.
        /// </summary>
        private bool TryProcessDataOnce()
        {
            CallbackData request;
            int length;
            bool hasMadeRoom;
            lock (gate)
            {
                if (isCompletingRead || buffSize == 0 && !client.Closed || !callbackDataQueue.TryDequeue(out request))
                    return false;
                isCompletingRead = true;
                (length, hasMadeRoom) = ReadBuffered(request.buffer.AsSpan(request.offset, request.count));
            }
            try
            {
                if (hasMadeRoom)
                    client.DeliverWaitingMessages();
                request.callback?.Invoke(new InternalAsyncResult(request.state, length));
            }
            finally
            {
                lock (gate)
                    isCompletingRead = false;
            }
            return true;
        }

        /// <returns>The number of bytes, and whether the client may have held back messages until now because the buffer was full.</returns>
        private (int Length, bool HasMadeRoom) ReadBuffered(Span<byte> target)
        {
            var wasFull = buffSize >= MAX_UNREAD_BYTES;
            var length = DequeueBytes(target);
            return (length, wasFull && buffSize < MAX_UNREAD_BYTES);
        }

        private void Append(ReadOnlySpan<byte> data)
        {
            if (buffSize + data.Length > buff.Length)
                GrowBuffer(buffSize + data.Length);
            var end = (startPos + buffSize) % buff.Length;
            var beforeWrap = Math.Min(data.Length, buff.Length - end);
            data[..beforeWrap].CopyTo(buff.AsSpan(end));
            data[beforeWrap..].CopyTo(buff);
            buffSize += data.Length;
        }

        private void GrowBuffer(int neededCapacity)
        {
            var capacity = buff.Length;
            while (capacity < neededCapacity)
                capacity *= 2;
            var grown = new byte[capacity];
            var size = buffSize;
            DequeueBytes(grown.AsSpan(0, size));
            (buff, startPos, buffSize) = (grown, 0, size);
        }

        private int DequeueBytes(Span<byte> target)
        {
            var count = Math.Min(target.Length, buffSize);
            var beforeWrap = Math.Min(count, buff.Length - startPos);
            buff.AsSpan(startPos, beforeWrap).CopyTo(target);
            buff.AsSpan(0, count - beforeWrap).CopyTo(target[beforeWrap..]);
            startPos = (startPos + count) % buff.Length;
            buffSize -= count;
            return count;
        }

        /// <summary>A read request that waits for data.</summary>
        private readonly record struct CallbackData(byte[] buffer, int offset, int count, AsyncCallback? callback, object? state);
    }
}
