/*
 * CtrStream deciphers on the fly: Read takes bytes from the inner stream and runs CtrTransform
 * over them in place. Positions count from the first byte after `dataOffset`, so with an offset of
 * 16, position 100 is byte 116 of the file. Seek only changes `at`; the next Read moves the inner
 * stream to match.
 */
namespace Harrowdeep.Engine;

public static partial class ContentCrypto
{
    /// Reads an enciphered file as if it were plain. It owns the file.
    internal sealed class CtrStream(Stream inner, long dataOffset, byte[] key, byte[] iv) : Stream
    {
        long at;

        public override bool CanRead => true;
        public override bool CanSeek => true;
        public override bool CanWrite => false;
        public override long Length => inner.Length - dataOffset;
        public override long Position
        {
            get => at;
            set => Seek(value, SeekOrigin.Begin);
        }

        public override int Read(byte[] buffer, int offset, int count) => Read(buffer.AsSpan(offset, count));

        public override int Read(Span<byte> buffer)
        {
            if (inner.Position != dataOffset + at)
                inner.Position = dataOffset + at;
            var read = inner.Read(buffer);
            if (read == 0)
                return 0;
            // The transform needs the position of the first byte read, so `at` moves on only
            // afterwards, and by what was really read, which may be less than asked.
            CtrTransform(buffer[..read], at, key, iv);
            at += read;
            return read;
        }

        public override long Seek(long offset, SeekOrigin origin)
        {
            var target =
                offset
                + origin switch
                {
                    SeekOrigin.Current => at,
                    SeekOrigin.End => Length,
                    _ => 0,
                };
            // A target before the start becomes 0: Seek(-10, Current) at 4 gives 0. One past the
            // end is kept.
            return at = Math.Max(0, target);
        }

        public override void Flush() { }

        public override void SetLength(long value) => throw new NotSupportedException();

        public override void Write(byte[] buffer, int offset, int count) => throw new NotSupportedException();

        protected override void Dispose(bool disposing)
        {
            if (disposing)
                inner.Dispose();
            base.Dispose(disposing);
        }
    }
}
