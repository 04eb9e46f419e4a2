/*
 * Tests the collect bubble and stock sprites of producing buildings, and the queue of floating
 * numbers, in a running session. The tests set stocks and storage directly and then read the state
 * of the view that belongs to the building. FindGoldMine supplies the building together with its
 * view for the bubble tests. Sprites are compared only after a Step, which gives the scene time to
 * update.
 */
using System.Numerics;

namespace Tovari;

/// <summary>Tests the views of buildings that produce resources, and the numbers that rise from the field.</summary>
[Collection("Shared state")]
public sealed class ProducerViewTests : SessionTest
{
    [Fact]
    public void Collect_bubble_of_a_new_player_appears_after_five_minutes_of_production()
    {
        var (mine, view) = FindGoldMine();
        var gold = Player.Instance!.Resources.GetResourceByType(ResourceType.Gold)!;

        // Exactly five minutes' worth isn't enough: with 1200 per hour, the bubble stays away at
        // 100 and appears at 101.
        var fiveMinutes = mine.ResourcePerHour / 12;
        SetAmount(mine.StoredResource, fiveMinutes);
        Assert.True(view.isHidden || !view.IsHoverButtonPerformed());
        SetAmount(mine.StoredResource, fiveMinutes + 1);
        Assert.True(view.IsHoverButtonPerformed() && !view.isHidden);

        // Both amounts are noted before collecting, because collecting moves the whole stock into
        // the player's gold.
        var (before, stock) = (gold.Amount, mine.StoredResource.Amount);
        view.CollectResource();
        Assert.Equal((before + stock, 0), (gold.Amount, mine.StoredResource.Amount));
        Assert.True(view.isHidden);
    }

    [Fact]
    public void New_player_starts_with_an_hour_of_production_to_collect()
    {
        // These producers belong to a separate sample player; the mine below belongs to the
        // session's own field.
        var producers = session.CreateSamplePlayer().Field.MapElements.OfType<ResourceProduceBuilding>().ToList();
        Assert.NotEmpty(producers);
        Assert.All(producers, static producer => Assert.Equal(producer.ResourcePerHour, producer.StoredResource.Amount));
        var (mine, view) = FindGoldMine();
        Assert.Equal(mine.ResourcePerHour, mine.StoredResource.Amount);
        Assert.True(view.IsHoverButtonPerformed() && !view.isHidden);
    }

    [Fact]
    public void Collecting_with_a_full_storage_keeps_the_stock_and_hides_the_bubble()
    {
        var (mine, view) = FindGoldMine();
        var gold = Player.Instance!.Resources.GetResourceByType(ResourceType.Gold)!;
        SetAmount(gold, gold.MaxAmount);
        SetAmount(mine.StoredResource, mine.StoreLimit);

        // Nothing fits into the storage, so the stock stays, yet the bubble goes away even though
        // the mine is full.
        view.CollectResource();
        Assert.Equal(mine.StoreLimit, mine.StoredResource.Amount);
        Assert.True(view.isHidden);

        // Once there is room, the next change of the stock brings the bubble back.
        SetAmount(gold, 0);
        SetAmount(mine.StoredResource, mine.StoreLimit - 1);
        Assert.False(view.isHidden);
    }

    [Theory]
    [InlineData(VKBuildingType.GoldMine, "Gold")]
    [InlineData(VKBuildingType.WheatField, "WheatField")]
    public void Sprites_around_a_building_change_with_its_stock(VKBuildingType type, string stock)
    {
        var building = (ResourceProduceBuilding)session.Field!.GetBuildingByBuildingType(type)!;
        var pictures = session.FieldComponent!.GetMapElementComponent(building)!.SceneObject.GetComponentsInChildren<SpriteRenderer>();
        // Covers empty, just over half and full: a limit of 100 gives 0, 51 and 100.
        foreach (var (amount, picture) in new[] { (0, "Stock_01_"), (building.StoreLimit / 2 + 1, "Stock_02_"), (building.StoreLimit, "Stock_03_") })
        {
            SetAmount(building.StoredResource, amount);
            Step(0.1f);
            Assert.Contains(pictures, it => it.Sprite?.Name == picture + stock);
        }
    }

    [Fact]
    public void Limit_of_floating_numbers_is_lower_for_less_important_ones()
    {
        var numbers = session.FloatingTextLabel;
        // Of 40 unimportant numbers 31 are kept. The important ones that follow may fill the queue
        // up to 63, so 32 of those still get in.
        for (var i = 0; i < 40; i++)
            numbers.Enqueue(i, Vector3.Zero, Color.White, extraLong: false, lowPrio: true);
        Assert.Equal(31, numbers.Count);
        for (var i = 0; i < 40; i++)
            numbers.Enqueue(i, Vector3.Zero, Color.White, extraLong: false, lowPrio: false);
        Assert.Equal(63, numbers.Count);
        // Fifteen updates are enough to clear a full queue.
        for (var i = 0; i < 15; i++)
            numbers.LogicUpdate();
        Assert.Equal(0, numbers.Count);
    }

    private static void SetAmount(BaseResource resource, int amount) => resource.UpdateAmount(amount, ResourceChangeReason.UNKNOWN);

    /// <summary>
    /// Needs a gold mine on the session's field; without one, the index throws.
    /// </summary>
    private (ResourceProduceBuilding Mine, ResourceProductionComponent View) FindGoldMine()
    {
        var mine = session.Field!.GetListByFunc(static e => e is ResourceProduceBuilding { ResType: ResourceType.Gold })[0];
        return ((ResourceProduceBuilding)mine, (ResourceProductionComponent)session.FieldComponent!.GetMapElementComponent(mine)!);
    }
}
