namespace Tovari;

/// <summary>Tests the windows that describe a building before its upgrade or purchase, with the game's real content.</summary>
[Collection("Shared state")]
public sealed class BuildingInfoTests : SessionTest
{
    private readonly FieldComponent view;

    public BuildingInfoTests()
    {
        WaitUntil(() => !Loader.IsLoading);
        view = session.FieldComponent!;
    }

    [Theory]
    [InlineData(BallistaMode.Normal)]
    [InlineData(BallistaMode.Fire)]
    public void The_next_level_of_a_ballista_is_shown_with_the_bolts_it_shoots_now(BallistaMode mode)
    {
        var ballista = (Ballista)MapElement.InstantiateFromMaster(
            view.Field, (int)VKBuildingType.Ballista, view.Field.Castle!.MapPosition, findEmpty: true)!;
        if (mode != ballista.Mode)
            ballista.SwitchMode();
        var upgrade = new UpgradeBuildingUIView();
        upgrade.Initialize(ballista);

        // The damage of normal and fire bolts differs by more than a factor of two, so this range excludes the wrong bolts.
        var damage = ballista.BuildingInfo.attackDamage;
        Assert.InRange(upgrade.NewBuildingInfo.attackDamage, damage + 1, 2 * damage);
    }

    [Fact]
    public void Placing_a_building_from_its_details_leaves_the_home_screen_open()
    {
        new BuildingsShopUIAction<ResourceBuildingShopUIView>().Perform();
        Step(0.5f);
        new BuildingShopItemDetailsUIAction(MapElementMasterGetter.Get((int)VKBuildingType.GoldMine, view.Field.MapElementMasterType)).Perform();
        Step(0.5f);
        Click<BuildingShopItemDetailsUIView>("BuyItemButton");
        Step(1);

        Assert.True(Assert.Single(view.SelectedMapElements).MapElement!.RequiresPurchase());
        Assert.DoesNotContain(GUIView.CreatedViews, static open => open is GUIStackableView or GUIPopupView);
        Assert.Single(GUIView.CreatedViews.OfType<BuildMainUIView>());
    }
}
