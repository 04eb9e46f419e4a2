/*
 * Checks the game's real sound tables against its master data and audio files, and the playback
 * rules for effects, loops and music. The table tests fill a SoundCatalogue from the content
 * folder and mostly collect gaps in a list, so that one run shows them together. The playback
 * tests drive the static SoundManager or its parts with short generated clips, and time passes
 * only when a test steps its World. WaitFor does this until a condition holds, which is needed
 * wherever files load or scenes change.
 */
using Velmora;

namespace Tovari;

/// <summary>
/// Tests of one xUnit collection don't run in parallel. The tests here need that, because they load
/// the static Masters and recreate the static SoundManager.
/// </summary>
[Collection("Masters")]
public sealed class SoundTests : IDisposable
{
    private readonly World world = new();

    public SoundTests() => world.Module<AssetStore>().AddPacksFromFolder(Path.Combine(AppContext.BaseDirectory, "content"));

    public void Dispose() => world.Dispose();

    [Fact]
    public void Every_sound_has_a_table_row_and_an_audio_file()
    {
        var catalogue = new SoundCatalogue();
        catalogue.LoadTitleScreenSounds();
        catalogue.Load();
        // The first three tables hold one sound per key, the others a list of rows, which is
        // flattened before both are joined. The normal file and the pitched-up file of a sound are
        // both checked.
        var effects = catalogue.CommonSounds.Values.Concat(catalogue.ScenarioSounds.Values).Concat(catalogue.Reinforcements.Values)
            .Concat(catalogue.Branches.Values.Concat(catalogue.Buildings.Values).Concat(catalogue.Generals.Values).Concat(catalogue.Units.Values)
                .Concat(catalogue.Spells.Values).Concat(catalogue.Skills.Values).SelectMany(static rows => rows))
            .SelectMany(static info => new[] { (info.Name, info.IsInternal), (info.PitchUpName, info.IsInternal) });
        // A piece can have several audio sources, each with an intro and a loop. Either name may
        // be empty, which means that there is no file to look for.
        var music = catalogue.Music.Values.Concat(catalogue.ScenarioMusic.Values).SelectMany(static piece => piece.AudioSourceInfos.Values)
            .SelectMany(static part => new[] { (part.IntroFileName, part.IsInternal), (part.LoopFileName, part.IsInternal) })
            .Where(static file => file.Item1 != "");
        // Internal sounds are stored under LocalData/, but their names in the catalogue lack that
        // folder.
        var missing = effects.Concat(music).Select(static file => file.Item2 ? "LocalData/" + file.Item1 : file.Item1)
            .Where(name => !world.Module<AssetStore>().Contains<AudioClip>(name));
        ErrorList.AssertEmpty(missing);
        // The opposite direction: a clip that code can request by its enum value needs a row in a
        // table. Effects are keyed by the enum value itself, music by its name, so both music
        // enums are looked up in the same dictionary.
        var silent = Enum.GetValues<SEClips>().Where(clip => clip != SEClips.NoSound && !catalogue.CommonSounds.ContainsKey(clip)).Select(static clip => clip.ToString())
            .Concat(Enum.GetNames<BGMClips>().Concat(Enum.GetNames<LocalBGMClips>()).Where(clip => !catalogue.Music.ContainsKey(clip)));
        ErrorList.AssertEmpty(silent);
    }

    [Fact]
    public void Every_building_and_obstacle_has_a_touch_sound()
    {
        // The lists of Master are filled from this asset, so it must be loaded before GetList is
        // called below.
        Masters.LoadAll(new MemoryStream(Resources2.Load<TextAsset>("Masters/Master", allowNull: false)!.Bytes));
        var catalogue = new SoundCatalogue();
        catalogue.Load();
        // The key is made by the SoundManager's own naming method, so a prefab name that doesn't
        // match the table shows up here as silent.
        var silent = Master<MapElementMaster>.GetList().Select(static master => SoundManager.GetMapElementPrefabName(MapElement.CreateFromMaster(master)))
            .Where(name => !catalogue.Buildings.ContainsKey((name, BuildingSEType.Touch)));
        ErrorList.AssertEmpty(silent);
    }

    [Fact]
    public void Every_unit_weapon_and_skill_in_a_battle_has_its_sounds()
    {
        Masters.LoadAll(new MemoryStream(Resources2.Load<TextAsset>("Masters/Master", allowNull: false)!.Bytes));
        var catalogue = new SoundCatalogue();
        catalogue.Load();
        // Gaps are collected instead of asserted one at a time, so a failure names them all.
        var silent = new List<string>();
        foreach (var card in Master<CardType>.GetList())
        {
            UnitSEType[] voices = [UnitSEType.SummonVoice, UnitSEType.Select, UnitSEType.DetailsVoice, UnitSEType.Get, UnitSEType.Up, UnitSEType.WinVoice,
                UnitSEType.Skill, UnitSEType.EventChallenge];
            foreach (var voice in voices)
                AddIfSilent(catalogue.Units.ContainsKey((card.Id, voice)), $"{card.Name} {voice}");
            // These sounds belong to the branch, not the card. A gap is therefore listed once for
            // each card of that branch.
            BranchSEType[] moments = [BranchSEType.DeployPlatoon, BranchSEType.SummonUnit, BranchSEType.Attack, BranchSEType.DamagedUnit, BranchSEType.AddDamageWood];
            foreach (var moment in moments)
                AddIfSilent(catalogue.Branches.ContainsKey((card.Branch, moment)), $"{card.Branch} {moment}");
        }
        foreach (var general in Master<GeneralType>.GetList())
        {
            foreach (var voice in (ReadOnlySpan<GeneralSEType>)[GeneralSEType.Assault, GeneralSEType.AbilityReinforce, GeneralSEType.Unlock])
                AddIfSilent(catalogue.Generals.ContainsKey((general.Id, voice)), $"{general.Name} {voice}");
        }
        foreach (var spell in Master<SpellType>.GetList())
            AddIfSilent(catalogue.Spells.ContainsKey((spell.Id, SpellSEType.Invoke)), $"Spell {spell.Id}");
        // Only defence buildings and traps need an attack sound. Other map elements are covered by
        // the test of touch sounds.
        foreach (var weapon in Master<MapElementMaster>.GetList().Where(static master => MapElementExtensions.IsDefenceBuilding(master) || MapElementExtensions.IsTrap(master)))
        {
            var name = SoundManager.GetMapElementPrefabName(MapElement.CreateFromMaster(weapon));
            AddIfSilent(catalogue.Buildings.ContainsKey((name, BuildingSEType.Attack)), name);
        }
        // A condition without an appended effect gives an empty id, which counts as having its
        // sound.
        foreach (var effect in Master<SkillType>.GetList().SelectMany(static skill => skill.EffectConditions).Select(static condition => condition.GetEffectId(SkillEffectType.Append)))
            AddIfSilent(effect == "" || catalogue.Skills.ContainsKey((effect, SkillSEType.Start)), effect);
        ErrorList.AssertEmpty(silent);

        void AddIfSilent(bool hasSound, string soundOwner)
        {
            if (!hasSound)
                silent.Add(soundOwner);
        }
    }

    /// <summary>The number of simultaneous plays is limited per file, so a sound would stay silent if another one were playing the same file.</summary>
    [Fact]
    public void Sounds_that_play_together_have_different_files()
    {
        var catalogue = new SoundCatalogue();
        catalogue.Load();
        // The indexers below throw if a sound is missing, so a removed table row also fails this
        // test.
        var effects = catalogue.CommonSounds;
        // The last bar of the morale gauge is full at the same time as the whole gauge.
        Assert.NotEqual(effects[SEClips.SkillGaugeReady].Name, effects[SEClips.SkillGaugeMax].Name);
        // A skill can become ready, a bar of the gauge full and a berserker stronger within the same second.
        Assert.Distinct(new[] { effects[SEClips.SkillGaugeReady], effects[SEClips.SkillReady], catalogue.Branches[(CardBranch.Berserker, BranchSEType.PowerUp)][0] }
            .Select(static info => info.Name));
        // The horn is still audible when the reinforcements approach.
        Assert.DoesNotContain(effects[SEClips.BattleCutinGeneral].Name, catalogue.Reinforcements.Values.Select(static info => info.Name));
        // A card can reach its next level while the melody for the first one is still playing.
        Assert.NotEqual(effects[SEClips.LevelUp_First].Name, effects[SEClips.LevelUp_AfterSecond].Name);
        // A platoon is often dropped while the steps that began with its drag are still audible.
        Assert.All(catalogue.Branches.Where(static sound => sound.Key.Item2 == BranchSEType.DeployPlatoon),
            sound => Assert.NotEqual(catalogue.Branches[(sound.Key.Item1, BranchSEType.SummonUnit)][0].Name, sound.Value[0].Name));
        // Players cast several spells within a second, while units and buildings are fighting.
        var others = effects.Values.Concat(catalogue.Branches.Values.Concat(catalogue.Buildings.Values).Concat(catalogue.Skills.Values).SelectMany(static rows => rows))
            .Select(static info => info.Name).ToHashSet();
        // A spell needs a limit of at least 3 and a file that no common, branch, building or skill
        // sound uses. Otherwise those sounds would use up its plays. Only the first row of a spell
        // is checked, and the file name is the failure message.
        Assert.All(catalogue.Spells.Values, sound => Assert.True(sound[0].PlayLimit > 2 && !others.Contains(sound[0].Name), sound[0].Name));
    }

    /// <summary>A large army needs several seconds to march in. The game fades the sounds out when the last unit has arrived.</summary>
    [Fact]
    public void Steps_of_reinforcements_are_audible_until_the_last_unit_has_arrived()
    {
        var catalogue = new SoundCatalogue();
        catalogue.Load();
        foreach (var type in new[] { ReinforcementSEType.FOOTSTEPS, ReinforcementSEType.HORSESHOE, ReinforcementSEType.RUMBLING })
        {
            var clip = world.Module<AssetStore>().Load<AudioClip>(catalogue.Reinforcements[type].Name)!;
            // The length is known only after the clip has been decoded in the background.
            Polling.WaitUntil(() => clip.IsLoaded, "The sound isn't decoded");
            // The bounds are inclusive seconds. A replacement file outside them fails even if it
            // sounds right.
            Assert.InRange(clip.Length, 6, 8);
        }
    }

    [Fact]
    public void Number_of_simultaneous_plays_of_a_sound_is_limited()
    {
        // One channel with as many samples as the mixer plays per second, so the clip lasts
        // exactly one second.
        var clip = new AudioClip("second", new float[AudioMixer.SampleRate], 1, AudioMixer.SampleRate);
        // CreateInfo puts the loop flag into the file name, giving xFalse and xTrue, so the two
        // sounds are counted separately.
        var (once, loop) = (CreateInfo(2, false), CreateInfo(2, true));
        var counters = new SoundSkipManager();
        Assert.Equal([true, true, false], Enumerable.Range(0, 3).Select(_ => counters.TryAdd(once, clip)));
        // Longer than the clip's one second, so the two counted plays have ended and there is room
        // again.
        world.Step(1.1f);
        Assert.True(counters.TryAdd(once, clip));
        // The limit also applies while a clip is loading and its length is unknown.
        var unread = new AudioClip("unread");
        // Each call creates a new SEInfo, yet the third is refused. Plays are thus counted by file
        // and not by instance.
        Assert.Equal([true, true, false], Enumerable.Range(0, 3).Select(_ => counters.TryAdd(CreateInfo(2, false, "other"), unread)));

        Assert.Equal([true, true, false], Enumerable.Range(0, 3).Select(_ => counters.TryAdd(loop, clip)));
        // The third loop was refused, so the first removal ends no sound. The fourth removal is one too many, but doesn't raise the limit.
        Assert.Equal([false, true, true, true], Enumerable.Range(0, 4).Select(_ => counters.TryRemoveLoop(loop)));
        // Had the surplus removal left the count at -1, a third loop would be accepted here.
        Assert.Equal([true, true, false], Enumerable.Range(0, 3).Select(_ => counters.TryAdd(loop, clip)));
    }

    [Fact]
    public void Audio_source_of_a_stopped_loop_is_reused()
    {
        var host = new SceneObject("loops");
        var sources = new AudioSourceWrapperCollection(host, false, 1);
        var clip = new AudioClip("second", new float[AudioMixer.SampleRate], 1, AudioMixer.SampleRate);
        sources.PlayLoop(clip, 1);
        sources.PlayLoop(clip, 1);
        sources.StopLoop(clip, 0);
        sources.PlayLoop(clip, 1);
        // Two loops at once need two sources. The third call must take over a stopped one, or
        // there would be three components.
        Assert.Equal((2, true), (host.GetComponents<AudioSource>().Count(), sources.IsPlaying));
        sources.StopLoop(0);
        // The stop is checked after a frame has run, as is the removal of the components by Reset
        // below.
        world.Step(0.05f);
        Assert.False(sources.IsPlaying);
        sources.Reset();
        world.Step(0.05f);
        Assert.Empty(host.GetComponents<AudioSource>());
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Loop_sound_of_a_weapon_stops_when_its_field_or_scene_ends(bool isFieldGone)
    {
        SoundManager.Create();
        SoundManager.SceneManagerComp.ChangeScene(SoundScene.BATTLE, false, false);
        var catalogue = new SoundCatalogue();
        catalogue.Load();
        // Stands in for the files of the tables, so that the loops can start without waiting for a
        // file to load.
        var clip = new AudioClip("second", new float[AudioMixer.SampleRate], 1, AudioMixer.SampleRate);
        foreach (var loop in catalogue.Buildings.Where(static entry => entry.Key.Item2 == BuildingSEType.Loop).SelectMany(static entry => entry.Value))
            SoundManager.SEManagerComp.PlayOneShotOrLoop(loop, null, null, clip);
        // Without this check the test would also pass if the tables had no loops or none had
        // started.
        Assert.True(IsAnySoundPlaying());
        // Two separate ways to end the loops: clearing the counters when the field is gone, or
        // leaving the battle scene.
        if (isFieldGone)
            SoundManager.SkipManager.ClearCounters();
        else
            SoundManager.SceneManagerComp.ChangeScene(SoundScene.BATTLE_RESULT, false, false);
        WaitFor(() => !SoundManager.SceneManagerComp.IsTransitionning);
        Assert.False(IsAnySoundPlaying());
    }

    [Fact]
    public void Loop_sound_of_a_weapon_plays_until_it_is_stopped()
    {
        SoundManager.Create();
        // The one-row table gives the file Sounds/SE/ok with a limit of 1. The last argument marks
        // it as a loop.
        var loop = new SEInfo(new CSVReader("", "FileName,AudioSource,PlayLimit\nok,BASE_LOOP_SE,1", false).Lines[0], "FileName", "Sounds/SE/", true);
        SoundManager.SEManagerComp.PlayOneShotOrLoop(loop, null, null, null);
        // No frame runs between these calls, so starting and stopping must both take effect
        // immediately.
        Assert.True(IsAnySoundPlaying());
        SoundManager.SEManagerComp.StopLoop(loop);
        Assert.False(IsAnySoundPlaying());
    }

    [Fact]
    public void Music_continues_after_its_intro_and_stops_when_the_scene_changes()
    {
        SoundManager.Create();
        SoundManager.PlayBGM(LocalBGMClips.StartLoading, SoundScene.TITLE);
        var source = SoundManager.GetMainAudioSource(AudioSourceType.BASE_BGM, AudioSourceMultiType.SECONDARY)!;
        // The file is loaded in the background, so the music starts some frames after the request.
        WaitFor(() => source.IsPlaying);
        SoundManager.SceneManagerComp.ChangeScene(SoundScene.BATTLE, false, false);
        // A change of scene doesn't cut the music off: it is still playing when the transition
        // begins and is silent once the transition has ended.
        Assert.True(SoundManager.SceneManagerComp.IsTransitionning && source.IsPlaying);
        WaitFor(() => !SoundManager.SceneManagerComp.IsTransitionning);
        Assert.False(source.IsPlaying);
        Assert.Equal(SoundScene.BATTLE, SoundManager.SceneManagerComp.CurrentScene!.Scene);
    }

    [Fact]
    public void Music_that_was_replaced_before_it_started_begins_at_its_start_later()
    {
        var (town, shop) = (CreateMusic("town"), CreateMusic("shop"));
        PlayInTownForOneSecond(town);
        // The player opens the shop, and closes it before the music of the town has faded out.
        PlayInTown(shop);
        // No frame has run since the shop's music was requested, so that piece is replaced before
        // it is ever heard.
        PlayInTown(town);
        // The town's music was interrupted just after its first second, at most about a frame
        // later. The shop's music has no position to resume, so it would begin at 0.
        Assert.InRange(SoundManager.BGMManagerComp.GetInterruptedPosition(town), 1, 2);
        Assert.Equal(0, SoundManager.BGMManagerComp.GetInterruptedPosition(shop));
    }

    [Fact]
    public void Music_that_is_requested_immediately_before_a_change_of_scene_does_not_start()
    {
        // The map's music is already audible, so the town's music has to wait for it to fade out.
        // The scene changes during that wait.
        var source = PlayInTownForOneSecond(CreateMusic("map"));
        PlayInTown(CreateMusic("town"));
        SoundManager.SceneManagerComp.ChangeScene(SoundScene.BATTLE, false, false);
        // During the transition the source may be silent or fading out. Playing without a fade
        // would mean that the town's music had started after all. Short frames make it unlikely
        // that a brief start is missed.
        for (; SoundManager.SceneManagerComp.IsTransitionning; world.Step(0.02f))
            Assert.False(source is { IsPlaying: true, IsFadeOut: false });
        Assert.False(source.IsPlaying);
    }

    /// <summary>The content isn't loaded if the game has returned to the title screen during a change of scene.</summary>
    [Fact]
    public void Music_whose_content_is_not_loaded_does_not_start()
    {
        // Recording begins before the sound manager exists, so exceptions logged during its
        // creation count too.
        var errors = LoggedExceptions.Record();
        SoundManager.Create();
        SoundManager.Load();
        SoundManager.SceneManagerComp.ChangeScene(SoundScene.FIELD, false, false);
        SoundManager.PlayTownBGM();
        // Gives work that was put off until the next frame a chance to run and log its exception.
        world.Step(0.02f);
        ErrorList.AssertEmpty(errors);
    }

    [Theory]
    [InlineData("Soldier 3", "FOOTSTEPS ARMOR")]
    [InlineData("Mage 4;Ram 1", "RUMBLING MACHINE")]
    [InlineData("Cavalry 2;Archer 3", "HORSESHOE ARMOR BUSTLE")]
    [InlineData("", "")]
    public void Reinforcement_sounds_match_the_branches_of_the_units(string units, string sounds)
    {
        // Turns "Mage 4;Ram 1" into Mage = 4 and Ram = 1. Removing empty entries makes the empty
        // text an army without units; otherwise Enum.Parse would throw.
        var branches = units.Split(';', StringSplitOptions.RemoveEmptyEntries).Select(static text => text.Split(' '))
            .ToDictionary(static words => Enum.Parse<CardBranch>(words[0]), static words => int.Parse(words[1]));
        // The sounds are compared as joined text, so their order matters too.
        Assert.Equal(sounds, string.Join(' ', ReinforcementSESettings.GetPlaySETypes(branches)));
    }

    /// <summary>
    /// Creates a piece with a loop and no intro. Its file x needn't exist, because PlayInTown
    /// passes a clip of its own.
    /// </summary>
    private static BGMInfo CreateMusic(string label)
    {
        var piece = new BGMInfo(label);
        piece.AddInfo(new CSVReader("", "AudioSource,Type,FileName,Volume\nBASE_BGM,Loop,x,1", false).Lines[0]);
        return piece;
    }

    /// <summary>Plays a silent clip of five seconds in place of the piece's file. An interrupted piece continues where it was interrupted.</summary>
    private static void PlayInTown(BGMInfo piece)
    {
        var clip = new AudioClip(piece.Label, new float[5 * AudioMixer.SampleRate], 1, AudioMixer.SampleRate);
        // The last argument is the position to start from. It is looked up before Play is called,
        // and is 0 for a piece that hasn't been interrupted.
        SoundManager.BGMManagerComp.Play(piece, SoundScene.FIELD, null, clip, 0, 0.4f, SoundManager.BGMManagerComp.GetInterruptedPosition(piece));
    }

    /// <summary>Plays more than a second of the piece. Returns its source.</summary>
    private AudioSourceWrapper PlayInTownForOneSecond(BGMInfo piece)
    {
        SoundManager.Create();
        // The scene must be the one that PlayInTown names in its request.
        SoundManager.SceneManagerComp.ChangeScene(SoundScene.FIELD, false, false);
        PlayInTown(piece);
        var source = SoundManager.GetMainAudioSource(AudioSourceType.BASE_BGM, AudioSourceMultiType.SECONDARY)!;
        // Frames last 0.05 seconds, so the position is only slightly above 1 on return. Callers
        // rely on this when they expect an interruption between 1 and 2.
        WaitFor(() => source.Position > 1);
        return source;
    }

    private static bool IsAnySoundPlaying() => SoundManager.GetAllAudioSources().Exists(static sources => sources.IsPlaying);

    /// <summary>
    /// Builds the sound from a one-row table, as the game does. The flag is part of the file name,
    /// so a loop and a single play of the same file argument don't share a counter.
    /// </summary>
    private static SEInfo CreateInfo(int limit, bool isLoop, string file = "x") => new(
        new CSVReader("", $"FileName,AudioSource,PlayLimit\n{file}{isLoop},BASE_SE,{limit}", false).Lines[0], "FileName", "", isLoop);

    /// <summary>
    /// Runs frames until the condition is met. This can take long on a busy machine, because files are loaded on a background thread.
    /// </summary>
    private void WaitFor(Func<bool> isDone) => Polling.WaitUntil(() =>
    {
        // Tested before the step, so no time passes in the world if the condition already holds.
        if (isDone())
            return true;
        world.Step(0.05f);
        return false;
    }, "The condition wasn't met");
}
