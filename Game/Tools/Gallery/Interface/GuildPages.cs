/*
 * Stages the guild window in its various states. GuildPage.Build sets a harbour scene, replaces
 * any open guild window, shows the given reply, then opens a tab and view and may press one
 * button. Most pages only pass constructor arguments. GuildFounding fills in its form after the
 * base build, while GuildIslandsPage supplies island data before it.
 */
using Harrowdeep.Events;
using Harrowdeep.Net.Profiles;
using Harrowdeep.UI.Guilds;

namespace Harrowdeep.Tools;

/// A view of the guild window over a harbour, with a guild that nobody has founded.
abstract class GuildPage(GuildReply reply, int tab = 0, int view = 0, string press = "") : GalleryPage
{
    public override void Build(Stage stage)
    {
        stage.Islands();
        stage.Ship("frigate", new(-22, 0, 0), 20);
        stage.Look(new(0, 0, 10), 0, 49, 115);
        // The window is reached through one static Instance, so a window left from another page
        // goes before the new one is made.
        GuildWindow.Instance.OrNull()?.Object.Destroy();
        var window = new SceneObject("GuildWindow", stage.Root).Add<GuildWindow>();
        window.DebugShow(reply, MadeUpGuilds.List);
        // Without a guild the tab and view are ignored.
        if (reply.InGuild)
            window.DebugTab(tab, view);
        // Comes after the tab switch because the button is looked up in the window as it then
        // stands: "Btn_Create new" goes with tab 1.
        if (press.Length > 0)
            Interface.Press("GuildWindowCanvas//" + press);
    }
}

[Order(80)]
sealed class GuildNone() : GuildPage(new GuildReply());

[Order(80)]
sealed class GuildFounding() : GuildPage(new GuildReply())
{
    public override void Build(Stage stage)
    {
        // The base build must run first, since it creates the fields that are looked up below.
        base.Build(stage);
        foreach (var (field, text) in (ReadOnlySpan<(string, string)>)[("NewName", "The Salt Company"), ("NewTag", "salt")])
            Interface.Find("GuildWindowCanvas//" + field)!.Get<InputField>()!.Text = text;
    }
}

[Order(80)]
sealed class GuildNew() : GuildPage(MadeUpGuilds.New);

[Order(80)]
sealed class GuildNewNotes() : GuildPage(MadeUpGuilds.New, 1);

[Order(80)]
sealed class GuildNewMembers() : GuildPage(MadeUpGuilds.New, 2);

[Order(80)]
sealed class GuildNewTreasury() : GuildPage(MadeUpGuilds.New, 4);

[Order(81)]
sealed class GuildOverview() : GuildPage(MadeUpGuilds.Grown);

[Order(81)]
sealed class GuildEditing() : GuildPage(MadeUpGuilds.Grown, 0, 0, "Btn_Edit");

[Order(81)]
sealed class GuildNotes() : GuildPage(MadeUpGuilds.Grown, 1);

[Order(81)]
sealed class GuildWriting() : GuildPage(MadeUpGuilds.Grown, 1, 0, "Btn_Create new");

[Order(81)]
sealed class GuildMembers() : GuildPage(MadeUpGuilds.Grown, 2);

[Order(81)]
sealed class GuildRanks() : GuildPage(MadeUpGuilds.Grown, 2, 1);

[Order(81)]
sealed class GuildApplications() : GuildPage(MadeUpGuilds.Grown, 2, 2);

[Order(81)]
sealed class GuildTreasury() : GuildPage(MadeUpGuilds.Grown, 4);

[Order(81)]
sealed class GuildPlainMember() : GuildPage(MadeUpGuilds.AsMember, 4);

abstract class GuildIslandsPage(int island) : GuildPage(MadeUpGuilds.Grown, 3, island)
{
    public override void Build(Stage stage)
    {
        // The islands are heard before the base build opens tab 3, where the island number serves
        // as the view.
        GuildIslands.Create().Hear(MadeUpIslands.Around(default));
        base.Build(stage);
    }
}

[Order(82)]
sealed class GuildIslandsOwn() : GuildIslandsPage(0);

[Order(82)]
sealed class GuildIslandsSiege() : GuildIslandsPage(1);

[Order(82)]
sealed class GuildIslandsNobodys() : GuildIslandsPage(3);
