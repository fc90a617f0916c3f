using System.Net;

namespace Harrowdeep.Updates;

/// Where this game gets its updates, and the key that proves them. From source there is none.
public sealed record PatchHost(string Address, string Key)
{
    /// A document whose signature holds, or why there is none.
    public sealed record Answer(string? Document, string Error = "", bool IsMissing = false, bool IsForged = false)
    {
        /// The document as a record; what it lacks counts as no answer.
        public T? Read<T>(Func<T, string?> fault, out string error)
            where T : class
        {
            error = Error;
            if (Document == null)
                return null;
            try
            {
                var read = Json.Read<T>(Document) ?? throw new FormatException("the document is empty");
                error = fault(read) ?? "";
                return error.Length == 0 ? read : null;
            }
            catch (Exception e) when (Envelope.IsMalformed(e))
            {
                error = e.Message;
                return null;
            }
        }
    }

    /// `--patch-url` names another address, but makes none where none is set.
    public static PatchHost? Find(bool isOptional = true)
    {
        if (GameRes.Load<TextAsset>("Net/patch") is not { } patch || GameRes.Load<TextAsset>("Net/patch_key") is not { } key)
            return null;
        if (!Json.TryRead<PatchConfig>(patch.Text, out var config) || PatchConfig.Address(config!.url) is not { } address)
            return null;
        return new PatchHost((isOptional ? PatchConfig.Address(CommandLine.GetExact("--patch-url")) : null) ?? address, key.Text);
    }

    /// Never throws.
    public async Task<Answer> Fetch(string name, double seconds)
    {
        try
        {
            var envelope = await Download.Text(Address + name, seconds).ConfigureAwait(false);
            return Envelope.Open(envelope, Key) is { } document
                ? new Answer(document)
                : new Answer(null, $"{name} signature invalid", IsForged: true);
        }
        catch (HttpRequestException e)
        {
            return new Answer(null, e.Message, e.StatusCode == HttpStatusCode.NotFound);
        }
        catch (Exception e) when (Download.IsFailure(e) || Envelope.IsMalformed(e))
        {
            return new Answer(null, e.Message);
        }
    }
}
