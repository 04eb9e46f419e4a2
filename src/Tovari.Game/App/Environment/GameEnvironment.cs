using System.Globalization;
using Tovari.Engine;

namespace Tovari;

/// <summary>Contains settings, paths of content, and state that all parts of the running game share.</summary>
public static partial class GameEnvironment
{
    public const int LogicUpdateFPS = 50;

    /// <summary>Folder whose files are only loaded from the built-in content, never from downloaded packs.</summary>
    public const string LocalDataPath = "LocalData/";

    public const string DownloadContentsPath = "DownloadContents/";
    public const string MasterPath = "Masters/Master.bytes";
    public const string ExtraMapElementMasterPath = "Masters/ExtraMapElementMaster.bytes";
    public const string SpellTypePath = "Masters/SpellType.bytes";
    public const string StageIdPath = "Masters/SinglePlayer/s{0}.bytes";
    public const string SubStageIdPath = "Masters/SubSinglePlayer/{0}/s{1}.bytes";
    public const string LimitedStageIdPath = "Masters/LimitedSinglePlayer/{0}/s{1}.bytes";
    public const string ScoreEventStageIdPath = "Masters/ScoreEventPlayer/{0}/s{1}.bytes";
    public const string RaidBossEventStageIdPath = "Masters/RaidBossEventPlayer/{0}/s{1}.bytes";
    public const string TutorialIdPath = "Stories/Tutorial/s{0}.bytes";
    public const string HitboxDataPath = "Effects/BuildingEffectSettings/Hitbox/{0}.bytes";
    public const string FieldPath = "FieldElements/Prefabs/Field/Field.prefab";
    public const string BattlefieldRimPath = "FieldElements/Prefabs/Field/BattlefieldRim.prefab";
    public const string FieldCellPath = "FieldElements/Prefabs/Field/FieldCell.prefab";
    public const string OtherBuildingContainerPath = "FieldElements/Textures/Other/Other.asset";
    public const string RubblePrefabPath = "FieldElements/Prefabs/Rubble/Rubble_01_00.prefab";
    public const string UnderConstructionPrefabPath = "FieldElements/Prefabs/UnderConstruction/UnderConstruction.prefab";
    public const string UpgradePrefabPath = "FieldElements/Prefabs/Upgrade/Upgrade.prefab";
    public const string UnitPrefabPath = "FieldElements/Prefabs/Unit/UnitDir8.prefab";
    public const string HpGaugePrefabPath = "FieldElements/Prefabs/Unit/HpGauge.prefab";
    public const string DummyPrefabPath = "FieldElements/Prefabs/UI/DummyPrefab.prefab";
    public const string GridPlanePath = "FieldElements/Prefabs/UI/GridPlane.prefab";
    public const string ArrowsPath = "FieldElements/Prefabs/UI/Arrows.prefab";
    public const string FieldPlaceTilePath = "FieldElements/Prefabs/Tiles/FieldPlaceTile";
    public const string AttackRangePath = "FieldElements/Prefabs/UI/AttackRange";
    public const string FieldPlaceTileContainerPath = "FieldElements/Prefabs/Tiles/FieldTileSpriteContainer.asset";
    public const string FieldPlaceTileMatPath = "FieldElements/Textures/Floor/Generated/NonRelocatableArea_mat.mat";
    public const string SeparateAlphaMaterial = "FieldElements/Materials/SeparateAlphaBiasColor.mat";
    public const string StoryPath = "Stories/";
    public const string StoryImagesPath = "Stories/StoryImages/";

    /// <summary>Not used at the moment: the texts of the story are in Stories/Scenes.</summary>
    public const string STORY_PATH = "Stories/StoriesTexts/";
    public const string TUTORIAL_DEFENCE_REPLAY_PATH = "Stories/Tutorial/replay";
    public const string UI_STRINGS_PATH = "UI/Texts/ui_strings.csv";
    public const string SUMMARY_PATH = "LocalData/Summary/SummarySetting.csv";
    public const string NewsTitleListName = "newstitlelist.dat";
    public const string APRIL_FOOLS_TITLE_CONTAINER_PATH = "LocalData/UI/Textures/Title/april_fools_container.asset";

    // Ids of sorting layers, as defined in TemplateNames.
    public const int DefaultSortingLayerID = 0;
    public const int FloorSortingLayerID = 2;
    public const int FlightSortingLayerID = 5;
    public const int EffectSortingLayerID = 9;
    public const int RubbleSortingLayerID = 13;

    private const string SettingsPath = "LocalData/VokSettings/VokSettings";

    /// <summary>Number of months in which refunds can be requested.</summary>
    private const int REFUND_MONTHS = 3;

    /// <summary>Server time from which players can read all scenes of the main story, even those that they haven't reached yet.</summary>
    public static readonly DateTime ALL_RELEASE_MAIN_STORY_DATE = new(2018, 7, 19, 14, 0, 0);

    /// <summary>Time from the end of the service until refunds can be requested.</summary>
    private static readonly TimeSpan REFUND_DELAY = TimeSpan.FromHours(1);

    /// <summary>Raised if the settings contain no server of the current type.</summary>
    internal static event Action? ServerMissing;

    /// <summary>Whether the program is about to end. In this case, views don't call OnPooled and OnDestroyed.</summary>
    public static bool IsApplicationQuit
    {
        get => CurrentState.IsApplicationQuit;
        set => CurrentState.IsApplicationQuit = value;
    }

    /// <summary>Moving average of the scaled frame time, in seconds; −1 until the first session has run a frame.</summary>
    public static float AverageDeltaTime
    {
        get => CurrentState.AverageDeltaTime;
        private set => CurrentState.AverageDeltaTime = value;
    }

    /// <summary>Whether touches can select buildings and obstacles on the field, and drag buildings. False during the tutorial.</summary>
    public static bool CanTouchMapElement
    {
        get => CurrentState.CanTouchMapElement;
        set => CurrentState.CanTouchMapElement = value;
    }

    /// <summary>A request to show or hide the field, which the session executes in its next frame; null for none.</summary>
    public static bool? SetFieldVisibility
    {
        get => CurrentState.SetFieldVisibility;
        set => CurrentState.SetFieldVisibility = value;
    }

    /// <summary>The local time from which players can't start the game any more; null without a server or if no end is planned.</summary>
    public static DateTime? CAN_NOT_CONNECTION_DATE
        => GetVokSettings() is { UseNetWork: true, ServiceEnd: var date } && DateTime.TryParse(date, CultureInfo.InvariantCulture, out var end) ? end : null;

    /// <summary>Whether the period for refund requests is running. It begins an hour after the end of the service and lasts three months.</summary>
    public static bool IsShowRepaymentButton => CAN_NOT_CONNECTION_DATE is { } end && IsInRefundPeriod(DateTime.Now, end);

    /// <summary>The server that <see cref="UseServer"/> has set; null if it wasn't called.</summary>
    internal static ServerEndpoint? CustomServer => CurrentState.CustomServer;

    private static State CurrentState => World.Current.State<State>();

    public static VokSettings GetVokSettings() => CurrentState.Settings ??= LoadSettings();

    /// <summary>Restores the server type that the settings had before a redirect to another server.</summary>
    public static void ResetServerType()
    {
        if (CurrentState.Settings != null)
            CurrentState.Settings.ServerType = CurrentState.OriginServerType;
    }

    /// <summary>Returns the server of the current type. If there is none, raises <see cref="ServerMissing"/> and throws an exception.</summary>
    public static ServerInfo GetServerInfo()
    {
        try
        {
            return ServerInfo.GetServerInfo(GetVokSettings().ServerType);
        }
        catch (Exception error)
        {
            DebugLog.LogException(error, nameof(GetServerInfo));
            ServerMissing?.Invoke();
            throw;
        }
    }

    /// <summary>
    /// Selects a server that isn't in the settings, such as one on a developer's machine. Must be called before the first scene is loaded.
    /// </summary>
    /// <param name="address">The host name or IP address, with ":port" unless it is the port of the LOCAL server in the settings.</param>
    public static void UseServer(string address)
    {
        const ConnectServerType type = ConnectServerType.LOCAL;
        if (!Uri.TryCreate("udp://" + address, UriKind.Absolute, out var uri) || uri.Host.Length == 0)
            throw new InvalidDataException($"\"{address}\" isn't the address of a server. Write it as host:port");
        var settings = GetVokSettings();
        (settings.UseNetWork, settings.ServerType, CurrentState.OriginServerType) = (true, type, type);
        var port = uri.Port > 0 ? uri.Port : ServerInfo.Settings.Find(type)!.Port;
        CurrentState.CustomServer = new ServerEndpoint { Type = type, Host = uri.DnsSafeHost, Port = port };
    }

    public static bool IsDevelop() => IsDevelop(GetVokSettings().ServerType);

    public static bool IsDevelop(ConnectServerType type) => type is ConnectServerType.LOCAL or ConnectServerType.TEST;

    internal static bool IsInRefundPeriod(DateTime now, DateTime serviceEnd)
        => now > serviceEnd + REFUND_DELAY && now < (serviceEnd + REFUND_DELAY).AddMonths(REFUND_MONTHS);

    internal static void UpdateAverageDeltaTime(float seconds)
        // The newest frame has a weight of 10 %. The average is negative before the first frame.
        => AverageDeltaTime = AverageDeltaTime < 0 ? seconds : seconds * 0.1f + AverageDeltaTime * 0.9f;

    private static VokSettings LoadSettings()
    {
        var settings = Resources2.LoadFromLocal<VokSettings>(SettingsPath, allowNull: false)!;
        CurrentState.OriginServerType = settings.ServerType;
        return settings;
    }

    private class State
    {
        public VokSettings? Settings { get; set; }

        public ConnectServerType OriginServerType { get; set; }

        public ServerEndpoint? CustomServer { get; set; }

        public bool IsApplicationQuit { get; set; }

        public float AverageDeltaTime { get; set; } = -1;

        public bool CanTouchMapElement { get; set; } = true;

        public bool? SetFieldVisibility { get; set; }
    }
}
