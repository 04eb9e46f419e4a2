using Tovari;
using Tovari.Engine;

namespace Velmora;

/// <summary>Plays all sounds of the game. Before <see cref="Create"/> is called, requests have no effect. Many tests never call it.</summary>
public static partial class SoundManager
{
    private const string OBJECT_NAME = "SoundManager";

    private static readonly AudioSourceType[] voiceSourceTypes = [AudioSourceType.BASE_VOICE, AudioSourceType.PERFORMANCE_VOICE, AudioSourceType.SYSTEM_VOICE];

    /// <summary>The groups and snapshots of the mixer.</summary>
    public static AudioMix AudioMixer => State.Mix ?? throw new InvalidOperationException("There is no audio mixer yet. Call SoundManager.Create first");

    /// <summary>Whether all tables are loaded.</summary>
    public static bool Loaded => State.IsLoaded;

    public static SoundSkipManager SkipManager => State.SkipManager;

    public static BGMManagerComponent BGMManagerComp => State.MusicManager!;

    public static OneShotSoundManagerComponent SEManagerComp => State.EffectManager!;

    public static OneShotSoundManagerComponent VoiceManagerComp => State.VoiceManager!;

    public static SoundSceneManagerComponent SceneManagerComp => State.SceneManager!;

    private static SoundState State => World.Current.State<SoundState>();

    private static SoundCatalogue Catalogue => State.Catalogue;

    private static bool IsCreated => World.HasCurrent && State.Mix != null;

    /// <summary>Creates the audio sources and applies the player's settings. Only the first call has an effect.</summary>
    public static void Create()
    {
        if (IsCreated)
            return;
        Catalogue.LoadTitleScreenSounds();
        var host = new SceneObject(OBJECT_NAME) { SurvivesReload = true };
        State.MusicManager = host.AddComponent<BGMManagerComponent>();
        State.EffectManager = host.AddComponent<OneShotSoundManagerComponent>();
        State.VoiceManager = host.AddComponent<OneShotSoundManagerComponent>();
        State.SceneManager = host.AddComponent<SoundSceneManagerComponent>();
        foreach (var type in Enum.GetValues<AudioSourceType>())
            AddSources(host, type, AudioSourceMultiType.PRIMARY);
        AddSources(host, AudioSourceType.BASE_BGM, AudioSourceMultiType.SECONDARY);
        AddSources(host, AudioSourceType.BASE_AMBIENCE, AudioSourceMultiType.SECONDARY);
        const string path = "LocalData/Sounds/TovariAudioMixerLocal";
        LoadAudioMixer(path, Resources2.LoadFromLocal<AudioMix>(path, allowNull: false)!);
        SetSoundSetting(SoundSetting.Load());
    }

    /// <summary>Loads the tables of all sounds in the game.</summary>
    public static void Load()
    {
        if (Loaded)
            return;
        Catalogue.Load();
        State.IsLoaded = true;
    }

    /// <summary>
    /// Does the same as <see cref="Load"/>, but can read the tables in the background. The returned function can run on any thread. It returns an
    /// action that must run on the main thread and applies the tables.
    /// </summary>
    public static Func<Action> OpenTables()
    {
        var files = SoundCatalogue.OpenFiles();
        return () =>
        {
            var tables = new SoundCatalogue();
            tables.Read(files);
            return () =>
            {
                Catalogue.Add(tables);
                State.IsLoaded = true;
            };
        };
    }

    /// <summary>
    /// Replaces the built-in mixer and its settings by downloaded ones, if there are any. Called on each change of scene, but works only once.
    /// </summary>
    public static void CheckUpdateMixer()
    {
        if (!Loaded || State.IsMixerUpdated)
            return;
        State.IsMixerUpdated = true;
        const string path = "Sounds/TovariAudioMixerDLC.mixer";
        if (Resources2.Load<AudioMix>(path, allowNull: true) is not { } mix)
            return;
        Catalogue.LoadScenesAndAudioSources("");
        LoadAudioMixer(path, mix);
    }

    /// <summary>
    /// Returns the component that plays this type of sound; null for loops of buildings, for which callers use the component for effects directly.
    /// </summary>
    public static BaseSoundManagerComponent? GetSoundManagerComponent(AudioSourceType type)
    {
        if (type != AudioSourceType.BASE_LOOP_SE && Enum.IsDefined(type))
            return GetManager(type);
        DebugLog.LogWarning("Unknown AudioSourceType : " + type);
        return null;
    }

    public static AudioSourceWrapperCollection? GetAudioSourceSet(AudioSourceType type, AudioSourceMultiType channel)
    {
        if (State.Sources.TryGetValue((channel, type), out var sources))
            return sources;
        DebugLog.LogWarning($"Not fount AudioSource: {type},{channel}");
        return null;
    }

    public static AudioSourceWrapper? GetMainAudioSource(AudioSourceType type, AudioSourceMultiType channel) => GetAudioSourceSet(type, channel)?.MainSource;

    public static List<AudioSourceWrapperCollection> GetAllAudioSources() => [.. State.Sources.Values];

    public static AudioSourceInfo? GetAudioSourceInfo(AudioSourceType type) => Find(Catalogue.AudioSources, type, "Not found audio source info: ");

    public static SoundSceneInfo? GetSceneInfo(SoundScene scene) => Find(Catalogue.Scenes, scene, "Not fount SoundScene: ");

    /// <param name="isInternal">Whether the file is in the folder LocalData, which is never downloaded.</param>
    public static AudioClip GetAudioClip(string filePath, bool isInternal) =>
        FindAudioClip(filePath, isInternal) ?? throw new FileNotFoundException("audioClipの取得に失敗: " + filePath);

    /// <summary>Loads an effect or a voice. Returns null if the file is missing, because this must not interrupt a battle.</summary>
    internal static AudioClip? TryGetAudioClip(string filePath, bool isInternal)
    {
        var clip = FindAudioClip(filePath, isInternal);
        if (clip == null)
            LogService.LogWarning("audioClipの取得に失敗: " + filePath);
        return clip;
    }

    /// <summary>Returns which types of sound the player has muted.</summary>
    public static SoundSetting GetSoundSetting()
    {
        var setting = new SoundSetting();
        if (!IsCreated)
            return SoundSetting.Load();
        setting.TypeSettings[SoundType.BGM].EnableMute = State.MusicManager!.EnableMute;
        setting.TypeSettings[SoundType.SE].EnableMute = State.EffectManager!.EnableMute;
        setting.TypeSettings[SoundType.Voice].EnableMute = State.VoiceManager!.EnableMute;
        return setting;
    }

    /// <summary>Mutes and unmutes the types of sound. Doesn't save the settings.</summary>
    public static void SetSoundSetting(SoundSetting setting)
    {
        if (!IsCreated)
            return;
        foreach (var (type, entry) in setting.TypeSettings)
        {
            BaseSoundManagerComponent? manager = type switch
            {
                SoundType.BGM => State.MusicManager,
                SoundType.SE => State.EffectManager,
                SoundType.Voice => State.VoiceManager,
                _ => null,
            };
            manager?.SetMuteState(entry.EnableMute);
        }
    }

    private static AudioClip? FindAudioClip(string filePath, bool isInternal) => isInternal || !GameEnvironment.IsCompletedDLCComponent
        ? Resources2.LoadFromLocal<AudioClip>("LocalData/" + filePath, allowNull: true)
        : Resources2.Load<AudioClip>(filePath + ".wav", allowNull: true);

    private static BaseSoundManagerComponent GetManager(AudioSourceType type)
    {
        if (type is AudioSourceType.BASE_BGM or AudioSourceType.BASE_AMBIENCE)
            return State.MusicManager!;
        return voiceSourceTypes.Contains(type) ? State.VoiceManager! : State.EffectManager!;
    }

    private static void AddSources(SceneObject host, AudioSourceType type, AudioSourceMultiType channel)
    {
        // The secondary channel repeats its clips, because it plays the loops of music and ambient sounds.
        var sources = new AudioSourceWrapperCollection(host, channel == AudioSourceMultiType.SECONDARY, GetAudioSourceInfo(type)?.Volume ?? 0);
        State.Sources[(channel, type)] = sources;
        GetManager(type).AudioSources.Add(sources);
    }

    private static void LoadAudioMixer(string path, AudioMix mix)
    {
        State.Mix = World.Current.Module<Sound>().Mixer.Mix = mix;
        foreach (var ((_, type), sources) in State.Sources)
        {
            if (GetAudioSourceInfo(type) is not { } info)
                continue;
            if (mix.FindGroup(info.MixerGroup) is { } group)
                sources.OutputAudioMixerGroup = group;
            else
                DebugLog.LogError($"AudioSourceSettings [{type}] Not found audio mixer group: {info.MixerGroup}\nPath:{path}");
        }
    }

    private static TValue? Find<TKey, TValue>(Dictionary<TKey, TValue> settings, TKey key, string warning) where TKey : notnull where TValue : class
    {
        if (!settings.TryGetValue(key, out var found))
            DebugLog.LogWarning(warning + key);
        return found;
    }

    private class SoundState
    {
        public SoundCatalogue Catalogue { get; } = new();

        public SoundSkipManager SkipManager { get; } = new();

        public Dictionary<(AudioSourceMultiType, AudioSourceType), AudioSourceWrapperCollection> Sources { get; } = [];

        public AudioMix? Mix { get; set; }

        public BGMManagerComponent? MusicManager { get; set; }

        public OneShotSoundManagerComponent? EffectManager { get; set; }

        public OneShotSoundManagerComponent? VoiceManager { get; set; }

        public SoundSceneManagerComponent? SceneManager { get; set; }

        public bool IsLoaded { get; set; }

        /// <summary>Whether <see cref="CheckUpdateMixer"/> has already looked for a downloaded mixer.</summary>
        public bool IsMixerUpdated { get; set; }
    }
}
