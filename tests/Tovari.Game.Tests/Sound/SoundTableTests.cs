/*
 * Checks how SoundCatalogue reads sound tables with missing keys, unknown types or duplicates:
 * what it reports, merges or rejects. A test hands CSV text to Load, which wraps it in a pack of
 * one file, adds that to the game's content and fills a new catalogue. Load then runs a frame, so
 * that AddToLog has received the messages before the test examines them. The log is static state,
 * which the constructor changes and Dispose restores.
 */
using System.Text;

namespace Tovari;

/// <summary>Tests how sound tables are read, especially those with errors. Each test replaces one of the game's tables.</summary>
[Collection("Shared state")]
public sealed class SoundTableTests : IDisposable
{
    private readonly World world = new();
    private readonly LogCapture log = new();
    /// <summary>
    /// Initialized before the constructor body runs, so it holds the setting from before the log is
    /// enabled there.
    /// </summary>
    private readonly bool wasLogEnabled = DebugLog.Enabled;

    public SoundTableTests()
    {
        world.Module<AssetStore>().AddPacksFromFolder(Path.Combine(AppContext.BaseDirectory, "content"));
        // Enabled, because other tests may have disabled the log.
        DebugLog.Enabled = true;
        DebugLog.Received += AddToLog;
    }

    public void Dispose()
    {
        // The event is static, so a handler left behind would receive messages of later tests and
        // keep this instance alive.
        DebugLog.Received -= AddToLog;
        DebugLog.Enabled = wasLogEnabled;
        log.Dispose();
        world.Dispose();
    }

    [Theory]
    [InlineData("BuildingSE", "Key", "BuildingSoundInfo : UnknownType ... Lop", "SoundListInfoReader : 無効な行を取得（最初の行だけどKeyがない？）BuildingSoundInfo")]
    [InlineData("SpellSE", "Id", "SpellSoundInfo : UnknownType ... Lop", "SoundListInfoReader : 無効な行を取得（最初の行だけどIdがない？）SpellSoundInfo")]
    [InlineData("BranchSE", "Branch", "BranchSoundInfo : UnknownType type = Lop", "SoundListInfoReader : 無効な行を取得（最初の行だけどBranchがない？）BranchSoundInfo")]
    [InlineData("SkillSE", "Id", "SkillSoundInfo : UnknownType Lop", "SoundListInfoReader : 無効な行を取得（最初の行だけどIdがない？）SkillSoundInfo")]
    [InlineData("UnitSE", "Id", "UnitSoundInfo : UnknownType (Lop)", "SoundListInfoReader : 無効な行を取得（最初の行だけどIdがない？）UnitSoundInfo")]
    [InlineData("GeneralSE", "Id", "GeneralSoundInfo : UnknownType (Lop)", "SoundListInfoReader : 無効な行を取得（最初の行だけどIdがない？）GeneralSoundInfo")]
    [InlineData("ReinforcementSE", "Id", "ReinforcementSoundInfo : UnknownType (3)", "SoundListInfoReader : 無効な行を取得（最初の行だけどIdがない？）ReinforcementSoundInfo")]
    [InlineData("ScenarioSE", "Id", "SystemSoundInfo.ctr :: Zero Value 'Volume'3", "SoundDictionaryInfoReader : 無効な行を取得（最初の行だけどIdがない？）SystemSoundInfo")]
    [InlineData("ScenarioBGM", "Id", "BGMInfo : UnknownType", "SoundDictionaryInfoReader : 無効な行を取得（最初の行だけどIdがない？）BGMInfo")]
    public void Invalid_row_in_a_sound_table_is_reported(string table, string key, string unknownType, string withoutKey)
    {
        // The first row has no key and none above it to inherit. The second has the key 3 and an
        // unknown type. ReinforcementSE takes the key itself as the type, and ScenarioSE reports
        // the missing Volume instead.
        Load(table, $"{key},Type,FileName,AudioSource\n,Start,a,BASE_SE\n3,Lop,a,BASE_SE");
        // The keyless row is read first, so its message must come first.
        Assert.Equal([withoutKey, unknownType], log.Messages.Where(static text => text.Contains("SoundInfo") || text.Contains("BGMInfo")));
    }

    [Fact]
    public void Rows_without_a_key_belong_to_the_key_above_them()
    {
        const string Columns = "Id,Type,FileName,Volume,AudioSource,PlayLimit,Delay,PitchUpFileName\n";
        var units = Load("UnitSE", Columns + "7,Attack,a,1,BASE_SE,,250,\n,Attack,b,1,BASE_SE,1,,c\n7,Win,d,1,BASE_VOICE\n8,Attack,_mute").Units;
        // Unit 8 is absent because its only row names _mute.
        Assert.Equal([(7, UnitSEType.Attack), (7, UnitSEType.WinVoice)], units.Keys);
        // An empty PlayLimit gives 4, a Delay of 250 gives 0.25, and without a PitchUpFileName the
        // normal file is used.
        Assert.Equal([("Sounds/SE/a", "Sounds/SE/a", 4, 0.25f), ("Sounds/SE/b", "Sounds/SE/c", 1, 0)],
            units[(7, UnitSEType.Attack)].Select(static info => (info.Name, info.PitchUpName, info.PlayLimit, info.PitchUpDelay)));
        Assert.Equal("Sounds/Voice/d", units[(7, UnitSEType.WinVoice)].Single().Name);
    }

    /// <summary>
    /// Assert.Throws demands exactly Exception, so a derived type such as ArgumentException would
    /// fail the test.
    /// </summary>
    [Theory]
    [InlineData("UnitSE", "Id,Type,FileName,AudioSource\n7,Attack,a,BASE_SE\n8,Attack,a,BASE_SE\n7,Attack,a,BASE_SE")]
    [InlineData("ScenarioSE", "Id,SE,AudioSource\na,a,BASE_SE\nb,a,BASE_SE\na,a,BASE_SE")]
    [InlineData("ReinforcementSE", "Id,FileName,AudioSource\nArmor,a,BASE_SE\nArmor,b,BASE_SE")]
    public void Duplicate_key_in_a_sound_table_throws_an_error(string table, string text) => Assert.Throws<Exception>(() => Load(table, text));

    [Fact]
    public void Second_intro_for_the_same_audio_source_is_ignored_and_reported()
    {
        // The second and third rows inherit the key sad. Refusing the intro b must not prevent the
        // loop c from being read.
        var piece = Load("ScenarioBGM", "Id,AudioSource,Type,FileName,Volume\nsad,BASE_BGM,Intro,a,1\n,BASE_BGM,Intro,b,1\n,BASE_BGM,Loop,c,1").ScenarioMusic["sad"];
        var part = piece.AudioSourceInfos[AudioSourceType.BASE_BGM];
        Assert.Equal(("Sounds/BGM/a", "Sounds/BGM/c"), (part.IntroFileName, part.LoopFileName));
        Assert.Contains("Already exists BGM(intro): sad,BASE_BGM", log.Messages);
    }

    /// <summary>Adds a message of <see cref="DebugLog"/>. <see cref="LogCapture"/> itself receives only those of <see cref="LogService"/>.</summary>
    private void AddToLog(LogEntry entry) => log.Messages.Enqueue(entry.Text);

    private SoundCatalogue Load(string table, string text)
    {
        var pack = new MemoryStream();
        AssetPackWriter.Write(pack, [($"Sounds/{table}.csv", Encoding.UTF8.GetBytes(text))]);
        // Added after the content folder, so this table replaces the folder's one.
        world.Module<AssetStore>().AddPack(AssetPack.Open(table, pack.ToArray()));
        var catalogue = new SoundCatalogue();
        catalogue.Load();
        // Runs a frame, in which the entries of the log are passed to the handlers.
        world.Step(0.01f);
        return catalogue;
    }
}
