using System.Text;
using Harrowdeep.Catalogs;
using Harrowdeep.Net.Profiles;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Captains;

/// A captain's quests: taken, brought forward by what he does, paid. The sea server keeps them.
public sealed partial class CaptainProfile
{
    const int QuestBytes = 4093,
        IdBytes = 61;
    const float QuestLookEvery = 0.5f;

    /// By kind of ship: damage that does not make a whole point yet.
    readonly Dictionary<string, float> damageCarry = [];
    float untilQuestLook;
    string? questText;
    QuestState questState = new();

    [NetValue(Owner, MaxBytes = QuestBytes)]
    public partial string Quests { get; private set; } = "";

    public static event Action? LocalQuestChanged;

    /// The owner's view, read anew when it has changed.
    public QuestState QuestStateNow
    {
        get
        {
            if (questText == Quests)
                return questState;
            questText = Quests;
            return questState = Json.TryRead<QuestState>(Quests, out var read) && read != null ? read : new QuestState();
        }
    }

    void OnQuestsChanged(string old, string now)
    {
        if (IsOwner)
            Guard.Raise(LocalQuestChanged);
    }

    public void Quest(QuestOp op, string? id)
    {
        if (IsSpawned && IsOwner)
            QuestServerRpc((byte)op, id ?? "");
    }

    [ServerCall("Quest", 4, 8)]
    public partial void QuestServerRpc(byte op, [MaxBytes(IdBytes)] string id);

    void OnQuestServerRpc(in Caller caller, byte op, string id)
    {
        if (Captain is not { Profile: { } p } captain || QuestCatalog.Get(id) is not { } quest)
            return;
        switch ((QuestOp)op)
        {
            case QuestOp.DevComplete:
                if (!ProfileArgs.Has("--dev-cheats") || QuestCatalog.Active(p, id) is not { } open)
                    return;
                open.progress = [.. quest.objectives.Select(static objective => objective.count)];
                PayWhenDone(quest, open);
                break;
            case QuestOp.Abandon:
                if (p.quests.RemoveAll(one => one.id == id) == 0)
                    return;
                captain.Ledger("quest", id + ":abandon");
                ServerLog("quests", $"Quest abandoned: {quest.title}.");
                Notice($"Quest abandoned: {quest.title}", false);
                break;
            case QuestOp.Accept:
                if (QuestCatalog.CannotTake(p, quest) is { } refusal)
                {
                    Notice(refusal, false);
                    return;
                }
                p.quests.Add(
                    new QuestActive
                    {
                        id = id,
                        progress = new int[quest.objectives.Length],
                        accepted = Clock.SettledUnix,
                    }
                );
                captain.Ledger("quest", id + ":accept");
                ServerLog("quests", $"Quest accepted: {quest.title}.");
                Notice($"Quest accepted: {quest.title}", true);
                LookAtShip();
                break;
        }
        PublishQuests();
    }

    void WatchQuests()
    {
        untilQuestLook -= Clock.Delta;
        if (untilQuestLook > 0)
            return;
        untilQuestLook = QuestLookEvery;
        var hasMoved = Captain is { Profile.quests.Count: > 0 } && LookAtShip();
        if (hasMoved || hasJollyNews)
            PublishQuests();
    }

    /// What the ship herself shows: her guns, and where she is.
    bool LookAtShip()
    {
        var mounted = EconomyCatalog.Equipped(Captain!.Profile);
        return Advance(
            (quest, objective, progress) =>
                objective.kind switch
                {
                    "equip" => Math.Min(objective.count, mounted),
                    "reach"
                        when SeaWorld.WorldPos(objective.map, objective.x, objective.z, out var place)
                            && (place - Position).Flat().Length() <= objective.r => Reached(quest, objective),
                    _ => progress,
                }
        );
    }

    int Reached(QuestDef quest, QuestObjective objective)
    {
        Notice($"{quest.title}: {objective.label} ✓", true);
        return 1;
    }

    /// Something happened that objectives may ask for. The target is a kind of ship, or empty.
    public void ServerQuestEvent(string kind, string target, long amount)
    {
        if (amount < 1 || !IsServer || Captain is not { Profile.quests.Count: > 0 })
            return;
        var zone = ZoneCode;
        if (
            Advance(
                (quest, objective, progress) =>
                {
                    var isMeant = objective.kind == kind || objective.kind == "loot" && kind == "sink";
                    var isTarget = objective.kind == "glitter" || objective.target is "" or "any" || objective.target == target;
                    if (!isMeant || !isTarget || objective.map.Length > 0 && objective.map != zone)
                        return progress;
                    var now = (int)Math.Min(objective.count, progress + amount);
                    if (objective.kind == "loot")
                        Notice($"{quest.title}: recovered {objective.item} ({now}/{objective.count})", true);
                    return now;
                }
            )
        )
            PublishQuests();
    }

    public void ServerQuestDamage(string kind, float damage)
    {
        if (!(damage > 0) || Captain is not { Profile.quests.Count: > 0 })
            return;
        var total = damageCarry.GetValueOrDefault(kind) + damage;
        damageCarry[kind] = total - MathF.Truncate(total);
        ServerQuestEvent("damage", kind, (long)total);
    }

    /// Gives every open objective its new progress; whether any has moved. What is complete is paid.
    bool Advance(Func<QuestDef, QuestObjective, int, int> next)
    {
        var hasMoved = false;
        foreach (var open in Captain!.Profile.quests.ToArray())
        {
            if (QuestCatalog.Get(open.id) is not { } quest)
                continue;
            if (open.progress.Length != quest.objectives.Length)
                Array.Resize(ref open.progress, quest.objectives.Length);
            for (var i = 0; i < quest.objectives.Length; i++)
            {
                var (objective, before) = (quest.objectives[i], open.progress[i]);
                if (before >= objective.count)
                    continue;
                open.progress[i] = next(quest, objective, before);
                hasMoved |= open.progress[i] != before;
            }
            if (hasMoved)
                PayWhenDone(quest, open);
        }
        return hasMoved;
    }

    void PayWhenDone(QuestDef quest, QuestActive open)
    {
        if (!QuestCatalog.Complete(quest, open) || Captain is not { Profile: { } p } captain)
            return;
        p.quests.Remove(open);
        if (!QuestCatalog.IsDone(p, quest.id))
            p.questsDone += p.questsDone.Length > 0 ? "," + quest.id : quest.id;
        p.questsCompleted++;
        captain.Hall("quests", 1);
        ServerGrantRenown(RankCatalog.Rules.quest * (quest.test ? 3 : 1));
        p.pearls += quest.pearls;
        LogReceived(quest.pearls, "Pearls");
        captain.Ledger("quest", $"{quest.id}:done,pearls:+{quest.pearls}");
        var told = (quest.test ? "Passed — " : "Quest complete: ") + quest.title;
        ServerLog("quests", told + ".");
        Grant(quest.xp, 0, quest.gold, "quest");
        Notice($"{told}  +{quest.xp:N0} XP  +{quest.gold:N0} gold  +{quest.pearls} pearls", true);
        if (quest.test && quest.level >= p.level)
            RiseTo(Math.Min(quest.level + 1, QuestCatalog.MaxLevel), quest);
    }

    void RiseTo(int level, QuestDef test)
    {
        Captain!.Profile.level = level;
        Captain.Ledger("level", $"level:{level},test:{test.id}");
        ServerLog("rank", $"Level up! You are level {level}: maps up to {level} are open.");
        Notice($"Level up! Level {level}: the way into map {level} is open", true);
        LevelUpClientRpc(false, level);
    }

    void PublishQuests()
    {
        hasJollyNews = false;
        Captain!.Dirty = true;
        WriteQuests();
        ServerRefresh();
    }

    /// What there is to do has changed for everybody.
    public void ServerTellQuests()
    {
        if (IsServer)
            WriteQuests();
    }

    /// Only after a change: the text is long.
    void WriteQuests()
    {
        if (Captain?.Profile is not { } p)
            return;
        var state = new QuestState { level = p.level, active = p.quests };
        state.done =
        [
            .. QuestCatalog
                .All.Where(quest => quest.level >= p.level - 1 && QuestCatalog.IsDone(p, quest.id))
                .Select(static quest => quest.id),
        ];
        AddJollyQuests(state, p);
        var text = Json.Write(state);
        if (Encoding.UTF8.GetByteCount(text) > QuestBytes)
            text = Json.Write(new QuestState { level = p.level, active = p.quests });
        Quests = text;
    }

    string ZoneCode => SeaWorld.Active ? SeaWorld.ZoneAt(Position)?.code ?? "" : MapSession.Current?.code ?? "";
}
