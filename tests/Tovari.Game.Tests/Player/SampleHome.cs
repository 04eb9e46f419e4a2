namespace Tovari;

/// <summary>A new player's base with the game's own masters and a test clock. For tests of the collection "Shared state".</summary>
internal sealed class SampleHome : IDisposable
{
    private readonly World world = new();

    public SampleHome()
    {
        world.Module<AssetStore>().AddPacksFromFolder(Path.Combine(AppContext.BaseDirectory, "content"));
        DLCComponent.LoadMaster();
        AllStoryData.CreateAll();
        Player = new Player(1, "トト", fillField: true);
        Player.Field.InitializeCommonContext(Player, false, MapElementMasterType.Normal);
    }

    public TestClock Clock { get; } = new(new DateTime(2026, 4, 1, 9, 0, 0, DateTimeKind.Utc));

    public Player Player { get; }

    /// <summary>Places a finished building in the free space nearest to the castle, even if the level of the castle doesn't allow it yet.</summary>
    public T AddBuilding<T>(VKBuildingType type, int level = 0) where T : MapElement
    {
        var element = MapElement.InstantiateFromMaster(
            Player.Field, (int)type + level, Player.Field.Castle!.MapPosition, findEmpty: true)!;
        element.InitializeCommonContext();
        return (T)element;
    }

    /// <summary>Starts the upgrade of a building after giving the player the required castle level and resources.</summary>
    public T Upgrade<T>(T building) where T : MapElement
    {
        var field = Player.Field;
        var nextLevel = building.GetUpgradeMaster()!;
        field.OverwriteMapElement(field.Castle!, nextLevel.RequiredCastleLevel, field.Castle!.MapPosition, BuildingState.Normal, Clock.UtcNow);
        Player.Resources.GetResourceByType(nextLevel.CostType)!.Initialize(nextLevel.Price, nextLevel.Price);
        var command = new StartMultiUpgradeCommand { BuildingIds = [building.GetId()], Positions = [building.MapPosition], AlertIds = [0] };
        return (T)Execute(command).OutMapElements[0];
    }

    /// <summary>Executes a command at the time of the test clock.</summary>
    public T Execute<T>(T command) where T : PlayerCommand
    {
        command.CommandTime = Clock.UtcNow;
        command.Execute(Player);
        return command;
    }

    public void Dispose()
    {
        world.Dispose();
        Clock.Dispose();
    }
}
