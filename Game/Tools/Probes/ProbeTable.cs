/*
 * Ties each command line option to the probe it starts and to the rules of its run. Begin goes
 * through Wanted, which keeps the rows whose option was given with its values, and either makes
 * the probe right away or leaves a handler that makes one whenever the ocean scene loads. Make
 * creates the probe, hands it its row and values, and puts it on an object of its own; from there
 * the Probe class runs the scenario, reports and quits. A row's zero patience skips the wait for a
 * ship, and an empty file name means that the verdict goes to the log and exit code only.
 */
using static Harrowdeep.Tools.Probes.ProbeStart;

namespace Harrowdeep.Tools.Probes;

/// The runs in which a client plays by itself, and their start. A new one is a class in this folder and a row here.
public static class ProbeTable
{
    // csharpier-ignore
    public static readonly ProbeRow[] Rows =
    [
        //  option             starts  ship within, s  result file             log line
        new("--helm-test",     AtSea,  60,  "helm_result.json",     "Helm probe",     static () => new HelmProbe()),
        new("--move-test",     AtSea,  60,  "move_result.json",     "Move probe",     static () => new MoveProbe()),
        new("--float-test",    AtSea,  60,  "float_result.json",    "Float",          static () => new FloatProbe()),
        new("--lookout-test",  AtSea,  60,  "lookout_result.json",  "Lookout",        static () => new LookoutProbe(), Values: 2),
        new("--route-test",    AtSea,  45,  "route_result.json",    "Route",          static () => new RouteProbe()),
        new("--select-test",   AtSea,  60,  "select_result.json",   "Select probe ok=",   static () => new SelectHoldProbe()),
        new("--respawn-target-test", AtSea, 60, "respawn_target_result.json", "Respawn target probe", static () => new RespawnTargetProbe()),
        new("--sunk-view-test", AtSea, 60,  "sunk_view_result.json", "Sunk view probe ok=", static () => new SunkViewProbe()),
        new("--pack-vfx-test", AtSea,  90,  "pack_vfx_result.json", "Pack VFX probe ok=", static () => new PackVfxProbe()),
        new("--fire-gun-test", AtSea,  60,  "fire_gun_result.json", "Fire / gun probe", static () => new FireGunProbe()),
        new("--item-fx-tour",  AtOnce, 0,   "",                    "ItemFxTour done", static () => new ItemFxTour(), IsExact: true),
        new("--fx-capture",    AtSea,  40,  "",                    "FxCapture done", static () => new FxCaptureTour()),
        new("--projectile-showcase", AtSea, 45, "",                "ProjectileShowcase done", static () => new ProjectileShowcase()),
        new("--ability-probe", AtSea,  0,   "",                    "AbilityProbe",   static () => new AbilityProbe()),
        new("--wounds-test",   AtSea,  60,  "wounds_result.json",  "Wounds probe",   static () => new WoundsProbe()),
        new("--broadside-test", AtSea, 90,  "broadside_result.json", "Broadside probe", static () => new BroadsideProbe(), Values: 2),
        new("--last-shot-test", AtSea, 90,  "last_shot_result.json", "Last shot probe", static () => new LastShotProbe(), Values: 3),
        new("--volley-test",   AtSea,  90,  "volley_result.json",  "Volley probe",   static () => new VolleyProbe(), Values: 2),
        new("--looks-test",    AtSea,  90,  "looks_result.json",   "Looks probe",    static () => new LooksProbe(), Values: 2),
        new("--relieved-test", AtOnce, 90,  "relieved_result.json", "Relieved probe", static () => new RelievedProbe()),
        new("--raw-volley-test", AtSea, 90, "raw_volley_result.json", "Raw volley probe", static () => new RawVolleyProbe()),
        new("--names-test",    AtSea,  90,  "names_result.json",   "Names probe",    static () => new NamesProbe(), Values: 2),
        new("--captains-test", AtSea,  90,  "captains_result.json", "Captains probe", static () => new CaptainsProbe(), Values: 2),
        new("--compass-test",  AtSea,  90,  "compass_result.json", "Compass probe",  static () => new CompassProbe(), Values: 2),
        new("--hold-test",     AtSea,  90,  "hold_result.json",    "Hold probe",     static () => new HoldProbe()),
        new("--harpoon-test",  AtSea,  90,  "harpoon_result.json", "Harpoon probe ok=", static () => new HarpoonProbe()),
        new("--repair-test",   AtOnce, 90,  "repair_result.json",  "RepairProbe done ok=", static () => new RepairProbe(), IsExact: true),
        new("--boarding-test", AtSea,  60,  "boarding_result.json", "Boarding probe", static () => new BoardingProbe()),
        new("--items-test",    AtSea,  90,  "items_result.json",   "Items probe ok=", static () => new ItemsReworkProbe()),
        new("--voodoo-test",   AtSea,  90,  "voodoo_result.json",  "Voodoo probe ok=", static () => new VoodooProbe()),
        new("--voodoo-save-test", AtSea, 60, "voodoo_save_result.json", "Voodoo save probe ok=", static () => new VoodooSaveProbe()),
        new("--bonus-test",    AtSea,  90,  "bonus_result.json",   "Bonus probe ok=", static () => new BonusMapProbe()),
        new("--arena-drop-test", AtSea, 60, "arena_drop_result.json", "Arena drop probe", static () => new ArenaDropProbe()),
        new("--sails-test",    AtSea,  90,  "sails_result.json",   "Sails probe ok=", static () => new SailsProbe()),
        new("--crew-reward-test", AtSea, 60, "crew_reward_result.json", "Crew reward probe", static () => new CrewRewardProbe()),
        new("--npc-stand-test", AtSea, 90,  "npc_stand_result.json", "NPC stand probe ok=", static () => new NpcStandProbe()),
        new("--npc-bystander-test", AtSea, 90, "npc_bystander_result.json", "NPC bystander probe ok=", static () => new NpcBystanderProbe()),
        new("--lugger-test",   AtSea,  60,  "lugger_result.json",  "Lugger probe",   static () => new LuggerProbe(), Values: 2),
        new("--glitter-test",  AtSea,  60,  "glitter_result.json", "Glitter probe",  static () => new GlitterProbe(), Values: 2),
        new("--npc-land-test", AtSea,  60,  "npc_land_result.json", "NPC land probe ok=", static () => new NpcLandProbe()),
        new("--npc-gallery",   AtSea,  45,  "npc_gallery_result.json", "NpcGallery result", static () => new NpcGalleryProbe()),
        new("--creature-fight", AtSea, 45,  "creature_fight_result.json", "CreatureFight", static () => new CreatureFightProbe()),
        new("--action-test",   AtSea,  40,  "action_test_result.json", "ActionTest",   static () => new ActionItemProbe()),
        new("--admiral-probe", AtOnce, 60,  "admiral_result.json", "Admiral probe:", static () => new AdmiralProbe(), IsExact: true),
        new("--resume-test",   AtSea,  45,  "resume_result.json",   "Resume",         static () => new ResumeProbe()),
        new("--linger-test",   AtSea,  90,  "",                     "Linger probe",   static () => new LingerProbe()),
        new("--security-test", AtOnce, 0,   "security_result.json", "Security probe", static () => new SecurityProbe()),
        new("--bot-probe",     AtOnce, 90,  "bot_result.json",      "Bot probe:",     static () => new BotCaptainProbe(), Values: 2, IsExact: true),
        new("--escape-probe",  AtOnce, 60,  "escape_result.json",   "Escape probe:",  static () => new EscapeItemsProbe(), IsExact: true),
        new("--map-capture",   AtSea,  0,   "",                     "MapCaptureTour done on", static () => new MapCaptureTour()),
        new("--travel-test",   AtSea,  0,   "",                     "MapCaptureTour done on", static () => new MapCaptureTour()),
        new("--settings-test", AtSea,  40,  "settings_result.json", "SettingsTest done ok=", static () => new SettingsProbe()),
        new("--plate-test",    AtSea,  90,  "plate_result.json",   "Plate probe",    static () => new NameplateProbe()),
        new("--rulers-test",   AtSea,  60,  "rulers_result.json",  "Rulers probe ok=", static () => new RulersLogoutProbe()),
        new("--menu-shot",     AtSea,  90,  "menu_result.json",    "Menu shots",     static () => new MenuShotProbe()),
        new("--minimap-test",  AtSea,  60,  "minimap_result.json", "Minimap probe ok=", static () => new MinimapProbe()),
        new("--hold-sail-test", AtSea, 60,  "hold_sail_result.json", "Hold sail probe ok=", static () => new HoldSailProbe()),
        new("--quest-giver-test", AtSea, 90, "quest_giver_result.json", "Quest giver probe ok=", static () => new QuestGiverProbe()),
        new("--quest-test",    AtSea,  60,  "quest_result.json",   "Quest probe",    static () => new QuestProbe()),
        new("--first-quests-test", AtSea, 60, "first_quests_result.json", "First quests probe", static () => new FirstQuestsProbe()),
        new("--shipyard-test", AtSea,  60,  "shipyard_result.json", "Shipyard probe", static () => new ShipyardProbe()),
        new("--repair-cannon-test", AtSea, 90, "repair_cannon_result.json", "Repair cannon probe", static () => new RepairCannonProbe(), Unless: "--repair-mate-probe"),
        new("--repair-mate-probe", AtSea, 90, "",                   "Repair mate done", static () => new RepairMateProbe(), Values: 0),
        new("--ui-equip-test", AtSea,  90,  "ui_equip_result.json", "UI equip probe ok=", static () => new EquipUiProbe()),
        new("--admin-panel-test", AtSea, 90, "admin_panel.json",   "Admin panel probe:", static () => new AdminPanelProbe(), IsExact: true),
        new("--event-test",    AtSea,  45,  "event_result.json",   "Event probe",    static () => new EventProbe()),
        new("--event-fight",   AtSea,  60,  "event_fight_result.json", "Event fight",  static () => new EventFightProbe(), Values: 2),
        new("--isle-test",     AtSea,  60,  "isle_result.json",    "Isle probe ok=", static () => new GuildIslandProbe()),
        new("--isle-news-test", AtSea, 60,  "isle_news_result.json", "Isle news probe", static () => new IsleNewsProbe(), Values: 2),
        new("--isle-defence-test", AtSea, 60, "isle_defence_result.json", "Isle defence probe", static () => new IsleDefenceProbe(), Values: 2),
        new("--crusade-test",  AtSea,  90,  "crusade_result.json", "Crimson Crusade probe ok=", static () => new CrimsonCrusadeProbe()),
        new("--jolly-test",    AtSea,  90,  "jolly_result.json",   "Jolly Roger Day probe ok=", static () => new JollyRogerDayProbe()),
        new("--crusader-hunt", AtSea,  60,  "crusader_hunt_result.json", "Crusader hunt", static () => new CrusaderHuntProbe(), Values: 2),
        new("--poster-test",   AtSea,  60,  "poster_result.json",  "Poster probe",   static () => new PosterProbe(), Values: 2),
        new("--dmg-text-test", AtSea,  90,  "dmg_text_result.json", "Combat text probe ok=", static () => new CombatTextProbe()),
        new("--ledger-test",   AtSea,  90,  "ledger_result.json", "Ledger probe",   static () => new LedgerHandsProbe(), Values: 2),
        new("--closed-office-test", AtSea, 90, "closed_office_result.json", "Closed office probe", static () => new ClosedOfficeProbe()),
        new("--hull-watch",    AtSea,  90,  "hull_watch_result.json", "Hull watch",  static () => new HullWatchProbe(), Values: 2),
        new("--snapshot-test", AtSea,  90,  "snapshot_result.json", "Snapshot probe ok=", static () => new SnapshotProbe()),
        new("--first-day",     AtSea,  60,  "first_day_result.json", "First day",     static () => new FirstDayTour()),
        new("--tavern-test",   AtSea,  45,  "tavern_result.json",  "Tavern probe",   static () => new TavernProbe()),
        new("--cauldron-test", AtSea,  60,  "cauldron_result.json", "Cauldron probe", static () => new CauldronProbe()),
        new("--sunk-ashore-test", AtSea, 60, "sunk_ashore_result.json", "Sunk ashore probe", static () => new SunkAshoreProbe()),
        new("--guild-test",    AtSea,  60,  "guild_result.json",  "Guild probe",    static () => new GuildProbe()),
        new("--treasury-test", AtSea,  60,  "treasury_result.json", "Treasury probe", static () => new TreasuryProbe(), Values: 2),
        new("--orders-test",   AtSea,  60,  "orders_result.json",  "Orders probe",   static () => new OrdersProbe(), Values: 2),
        new("--officer-test",  AtSea,  60,  "officer_result.json", "Officer probe",  static () => new OfficerProbe()),
        new("--talk-test",     AtOnce, 60,  "talk_result.json",    "Talk probe",     static () => new TalkProbe()),
        new("--chat-test",     AtSea,  60,  "chat_result.json",    "Chat probe",     static () => new ChatProbe()),
        new("--topbar-test",   AtSea,  90,  "topbar_result.json",  "Top bar probe ok=", static () => new TopBarProbe()),
        new("--chart-test",    AtSea,  60,  "chart_result.json",   "Chart probe",    static () => new ChartProbe()),
        new("--logbook-test",  AtSea,  60,  "logbook_result.json", "Logbook probe",  static () => new LogbookProbe()),
        new("--north-probe",   AtOnce, 60,  "north_result.json",   "North probe:",   static () => new NorthRowProbe(), IsExact: true),
        new("--sea-cross",     AtSea,  45,  "sea_cross_result.json", "SeaCross result", static () => new SeaCrossProbe()),
        new("--hud-capture",   AtSea,  40,  "",                     "HudCapture done", static () => new HudCaptureTour()),
        new("--hud-sizes",     AtSea,  60,  "",                     "HudSizes done",  static () => new HudSizesTour()),
        new("--glide-test",    AtSea,  60,  "glide_result.json",    "Glide probe",    static () => new GlideProbe()),
        new("--item-bar-test", AtSea,  60,  "",                     "Item bar probe", static () => new ItemBarProbe()),
        new("--thumbs-test",   AtSea,  60,  "thumbs_result.json",   "Thumbs probe",   static () => new ThumbsProbe()),
        new("--crossfire-test", AtSea, 60,  "crossfire_result.json", "Crossfire probe", static () => new CrossfireProbe()),
        new("--wake-turn",     AtSea,  45,  "",                     "WakeTurn done,", static () => new WakeTurnProbe()),
        new("--intro-shots",   AtSea,  60,  "intro_shots_result.json", "IntroShots",  static () => new IntroShotsProbe()),
        new("--isle-shots",    AtSea,  90,  "isle_shots_result.json", "Isle shots:", static () => new IsleShotsProbe()),
        new("--island-card-test", AtSea, 60, "island_card_result.json", "Island card probe", static () => new IslandCardProbe()),
        new("--design-lineup", AtSea,  60,  "lineup_result.json",  "Design lineup:", static () => new DesignLineupProbe()),
        new("--design-shot",   AtOnce, 60,  "design_shot.txt",     "DesignShot done:", static () => new DesignShotProbe(), Values: 2, IsExact: true),
        new("--sound-tour",    AtOnce, 0,   "sound_result.json",   "Sound tour",     static () => new SoundTour()),
        new("--login-capture", AtOnce, 0,   "",                     "Login capture tour done ->", static () => new LoginTour()),
    ];

    /// <summary>
    /// Goes through the options a single time and leaves behind all that the later scenes need. The
    /// handlers for runs at sea are added here and never taken off, so they last as long as the
    /// program. A handler hears only of loads that come after it was added. Runs that start at once
    /// need no handler: their object is made here and must outlive the scene it was made in, or the
    /// scenario would stop at the first change of scene.
    /// </summary>
    [StartUp(LoadType.AfterFirstScene)]
    static void Begin()
    {
        // Leaves before the options are even looked at: a program without a screen makes no probe
        // and adds no handler, whatever stands on its command line.
        if (App.Headless)
            return;
        // With `--orders-test 5 out` the row asks for 2 values and gets "5" and "out": the probe
        // reads the first as its number of guns and the last as its folder. With "5" alone the row
        // drops out and nothing starts. Several options may be given together, and each gets its
        // own probe, but the first of them to finish quits the program for all. That is why a row
        // can name another option in `Unless`: `--repair-cannon-test` gives way when
        // `--repair-mate-probe` is there too.
        foreach (var (row, values) in Wanted)
            if (row.Start == AtOnce)
                Make(row, values).KeepAcrossScenes();
            else
                Scenes.Loaded += scene =>
                {
                    // Other scenes pass without effect. The loop gives each handler its own row
                    // and values, so two options at sea do not mix. When the ocean loads a second
                    // time, the handler runs again and the scenario begins anew from its first
                    // step, with the same values but without the notes of the earlier probe. A
                    // scenario that must carry on from one sea to the next therefore needs a row
                    // that starts at once.
                    if (scene == GameScenes.Ocean)
                        Make(row, values);
                };
    }

    /// An option without all of its values counts for nothing.
    internal static IEnumerable<(ProbeRow Row, IReadOnlyList<string> Values)> Wanted =>
        from row in Rows
        let values = CommandLine.Get(row.Option, row.Values, row.IsExact)
        where values != null && !(row.Unless != null && CommandLine.Has(row.Unless))
        select (row, values);

    /// <summary>
    /// Used for both kinds of start, so it does not decide how long the probe lives. The object it
    /// returns belongs to the caller: a run that starts at once keeps it across scenes, while a run
    /// at sea ignores it and lets it go with its scene. The row is shared by all probes made from
    /// it and must stay as it is; what changes during a run belongs in the probe.
    /// </summary>
    static SceneObject Make(ProbeRow row, IReadOnlyList<string> values)
    {
        // The row holds a function and not a finished probe, because one row may be played several
        // times. A probe that has finished refuses a second result, and its verdict can only turn
        // from good to bad, so using it again would spoil the next run. Each call must give a new
        // instance.
        var probe = row.Make();
        // Must come before the probe is put on its object. Once started, the probe takes its
        // output folder from the last of the values and its patience from the row. Until this call
        // the values are an empty list and the row is null, so the scenario would fail in its
        // first steps, and even the report of that failure needs the row's title and file.
        probe.Prepare(row, values);
        // Named by the class of the probe and not by the option, which matches the name that its
        // notes carry in the log. `--map-capture` and `--travel-test` share a class, so both give
        // an object called MapCaptureTour.
        var owner = new SceneObject(probe.GetType().Name);
        // From here on the engine drives the probe. Its start creates the output folder and waits
        // for the ship, for `--orders-test` up to 60 s, before Play begins; without a ship the run
        // ends as failed, unless the probe says that it needs none. If the scenario breaks off or
        // ends without a result, the probe's own update notices and finishes with a failure, so
        // nobody has to watch it from this class.
        owner.Add(probe);
        return owner;
    }
}
