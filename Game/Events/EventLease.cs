using Harrowdeep.Captains;
using Harrowdeep.Net.Profiles;
using Harrowdeep.Operations;

namespace Harrowdeep.Events;

/// Of several server processes of one realm only one runs an event: the harbour office knows which.
sealed class EventLease
{
    /// The refusal while the office is away and another server had the event a moment ago.
    public const string NobodyKnows = "the harbour office is away, and another server had it";

    const int TimeoutMs = 800;
    const double Remembered = 120;

    readonly Dictionary<string, double> refusedAt = [];

    /// Another server may have it: for a while nobody gets it from an office that is away.
    public void Doubt(string eventId) => refusedAt[eventId] = Clock.Real;

    /// Null when this process has the event, else why not.
    public async Task<string?> Refusal(string eventId) => Judge(eventId, await Ask(eventId));

    /// The same for who can't wait: it holds the caller up, but never for long.
    public string? RefusalNow(string eventId)
    {
        var asked = Ask(eventId);
        return Judge(eventId, asked.Wait(TimeoutMs) ? asked.Result : null);
    }

    public static Task<ProfileResponse> Ask(string eventId) =>
        ProfileClient.Send(
            new ProfileRequest
            {
                op = "event_claim",
                secret = CaptainRegistry.Secret,
                realm = EventManager.Realm,
                eventId = eventId,
                instance = OpsReporter.ProcessInstance,
            },
            TimeoutMs
        );

    /// Without the office the sea goes on as if it were alone.
    string? Judge(string eventId, ProfileResponse? reply)
    {
        if (reply is { ok: true })
        {
            refusedAt.Remove(eventId);
            return null;
        }
        if (reply is { IsUnanswered: false })
        {
            refusedAt[eventId] = Clock.Real;
            return reply.error.Length > 0 ? reply.error : "no answer";
        }
        if (refusedAt.TryGetValue(eventId, out var at) && Clock.Real - at < Remembered)
            return NobodyKnows;
        Log.Warning("Events: ops hub unreachable; starting without a lease");
        return null;
    }
}
