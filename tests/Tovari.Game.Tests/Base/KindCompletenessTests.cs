/*
 * Checks that the master tables, lookup tables and assets agree for building types, statues,
 * obstacles and the resources that buildings cost. The constructor fills the Master tables, which
 * the tests then walk row by row or enum value by enum value. The building and obstacle loops
 * report each gap through Require, which gathers messages in one set and lets the loop go on;
 * ErrorList.AssertEmpty at the end of such a test turns the set into a failure. The other tests
 * assert directly.
 */
using Velmora;

namespace Tovari;

/// <summary>Tests that all buildings, and the resources that they cost, have the required data and assets.</summary>
[Collection("Masters")]
public sealed class KindCompletenessTests : UITest
{
    /// <summary>The messages about all missing parts, so that a new building doesn't need a run of the tests for each of them.</summary>
    private readonly HashSet<string> missing = [];

    /// <summary>
    /// xUnit creates a new instance for each test, so the tables are loaded again and the set of
    /// messages starts empty every time.
    /// </summary>
    public KindCompletenessTests() => Masters.LoadAll(new MemoryStream(Assets.Load<TextAsset>(GameEnvironment.MasterPath)!.Bytes));

    [Fact]
    public void Every_building_type_has_all_required_data_and_assets()
    {
        // Walks the enum instead of the master rows, so that a type without any row is found as
        // well.
        foreach (var type in Enum.GetValues<VKBuildingType>())
        {
            // A type without this row gets only this one message, because the checks below are
            // skipped for it.
            if (!Require(type, "a row in BuildingKind", BuildingKind.Find(type) != null))
                continue;
            // The first character decides: a name that starts with an ASCII letter, such as
            // "Farm", counts as missing. An empty name would throw here.
            Require(type, "a Japanese name", !char.IsAscii(NameUtils.GetDisplayName(type)[0]));
            // The created element must report the map type from which it was made, so a class that
            // stands for another type doesn't pass.
            Require(type, "its own class", MapElement.CreateFromMapType(MapElementExtensions.ToMapType(type)).MapType == MapElementExtensions.ToMapType(type));
            // The number of the type serves as the key of the row. Types without such a row, or
            // that can't be bought even at the latest possible date, need no shop.
            if (Master<MapElementMaster>.GetOrDefault((int)type) is { } master && MapElement.IsPurchasable(master, DateTime.MaxValue))
                Require(type, "a shop in MapElementExtensions", IsInAnyShop(master));
            // Obstacles and decorations need no looks file; tests further down check their
            // pictures.
            if (type is VKBuildingType.ObstacleType or VKBuildingType.Decoration)
                continue;
            var data = BuildingData.Get(type);
            if (!Require(type, "a file in FieldElements/Looks", data != null))
                continue;
            // An empty path means that the building has no such effect, so it is dropped before
            // the asset lookup.
            foreach (var path in data!.Effects.Append(data.Fire).Append(data.Ornament).Where(static path => path != ""))
                RequireTemplate(type, path);
        }
        ErrorList.AssertEmpty(missing);
    }

    [Fact]
    public void Every_level_of_a_building_has_its_pictures_shots_and_sounds()
    {
        var sounds = Assets.Load<TextAsset>("Sounds/BuildingSE")!.Text.Split('\n').Select(static line => line.Split(',')[0]).ToHashSet();
        foreach (var master in Master<MapElementMaster>.GetList())
        {
            var (type, element) = ((VKBuildingType)master.BuildingType, MapElement.CreateFromMaster(master));
            // Decorations still need this picture, because they leave the loop only at the next
            // check.
            if (type is not (VKBuildingType.HQ or VKBuildingType.ObstacleType))
                Require(type, $"the picture of level {UIUtils.GetDisplayLevel(master)}", Assets.Contains<Texture>(UIUtils.GetBuildingThumbnailPath(master)));
            if (type is VKBuildingType.ObstacleType or VKBuildingType.Decoration)
                continue;
            Require(type, "a row in Sounds/BuildingSE.csv", sounds.Contains(SoundManager.GetMapElementPrefabName(element)));
            // The base name fills both places: Foo gives FieldElements/Prefabs/Foo/Foo_01. The
            // component check below instantiates the template, so it runs only if that exists, and
            // only for level 0 to avoid repeating it for every level.
            var template = string.Format("FieldElements/Prefabs/{0}/{0}_01", element.GetPrefabBaseName());
            // Only BaseBuildingSpriteComponent and its subclasses show scaffolds and rubble.
            if (RequireTemplate(type, template) && master.Level == 0)
                Require(type, $"a component that shows its pictures, such as BaseBuildingSpriteComponent, in the template {template}", HasBuildingSpriteComponent(template));
            // Only buildings that fire shells need the muzzle effect.
            if (BuildingData.GetOrDefault(element).Shells > 0)
                RequireTemplate(type, BuildingEffectCreater.GetFireFXPrefabPath(element, FXPrefabPaths.FIRE_SHELL));
            if (BuildingEffectCreater.TryGetSmogEffectPath(element, out var smoke))
                RequireTemplate(type, smoke);
            if (BuildingEffectCreater.TryGetExplosionPath(element, out var explosion))
                RequireTemplate(type, explosion);
        }
        ErrorList.AssertEmpty(missing);
    }

    [Fact]
    public void Buildings_that_give_more_morale_have_an_equal_or_larger_effect()
    {
        var kinds = Master<MapElementMaster>.GetList().Where(static master => master.SkillPowerValue > 0).OrderBy(static master => master.SkillPowerValue).ToList();
        // Compares the effects, ordered by power, with the same effects sorted: 1, 2, 2 passes,
        // while 1, 3, 2 fails. Rows of equal power keep their table order, so their effects must
        // not fall either.
        Assert.Equal(kinds.Select(static master => master.SkillPowerEffectType).Order(), kinds.Select(static master => master.SkillPowerEffectType));
    }

    [Fact]
    public void Every_statue_has_a_sprite()
    {
        var pictures = Assets.Load<SpriteAtlas>("FieldElements/Textures/Decoration/Pictures")!;
        // Enum.GetValues sorts by value, so Skip(1) leaves out the lowest decoration type.
        Assert.All(Enum.GetValues<DecorationType>().Skip(1), type => Assert.NotNull(pictures.Find(PictureNames.StatueName(type))));
    }

    [Fact]
    public void Every_obstacle_has_a_name_and_three_pictures()
    {
        var pictures = Assets.Load<SpriteAtlas>("FieldElements/Textures/Other/Pictures")!;
        foreach (var master in Master<MapElementMaster>.GetList())
        {
            if (master.GetSpecialization(new ObstacleMaster())?.ObstacleType is not { } type)
                continue;
            Require(VKBuildingType.ObstacleType, $"a Japanese name for {type} in NameUtils", !char.IsAscii(NameUtils.ToStringExt(type)[0]));
            // The number has at least two digits: obstacle 7 needs Obstacle_07, Obstacle_07_2 and
            // Obstacle_07_3.
            foreach (var suffix in (string[])["", "_2", "_3"])
                Require(VKBuildingType.ObstacleType, $"the picture Obstacle_{(int)type:00}{suffix} of {type}", pictures.Find($"Obstacle_{(int)type:00}{suffix}") != null);
        }
        ErrorList.AssertEmpty(missing);
    }

    [Fact]
    public void Every_resource_that_buildings_cost_has_names_and_icons()
    {
        foreach (var type in Master<MapElementMaster>.GetList().Where(static master => master.Price > 0).Select(static master => master.CostType).Distinct())
        {
            var kind = ResourceKind.Find(type);
            // The pattern also fails if the resource has no row at all.
            Assert.True(kind is { IconLetter: not null, RefillPriceIcon: not null, Icon: not null, RewardIcon: not null }, $"{type} needs IconLetter, RefillPriceIcon, Icon and RewardIcon in its row of ResourceKind.");
            Assert.True(new UserResources(1).GetResourceByType(type) != null, $"{type} needs a property in UserResources.");
            Assert.True(type == ResourceType.Gems || kind is { Storage: not null, Producer: not null }, $"{type} needs Storage and Producer in its row of ResourceKind.");
            Assert.False(char.IsAscii(NameUtils.GetDisplayName(type)[0]), $"{type} has no Japanese name.");
            // White counts as "no colour set", so a resource can't use white for its label on
            // purpose.
            Assert.True(CollectResourceLabelUIAction.GetLabelColor(type) != Color.White, $"{type} has no colour for the label that appears when it is collected.");
            if (kind?.Producer == null)
                continue;
            var appearance = ProducerAppearance.Get(type);
            foreach (var path in (string[])[appearance.CollectButton, appearance.BubbleTemplate, appearance.CollectEffect, BuildingEffectCreater.GetResourceEffectPath(type)])
                Assert.True(Assets.Contains<Template>(path), $"{type} needs the template {path}, which is missing");
        }
    }

    /// <summary>
    /// Components can only be searched on an instance, so the template is instantiated and
    /// destroyed again before returning. The final check looks at the reference alone, so the
    /// destruction doesn't change its result.
    /// </summary>
    private bool HasBuildingSpriteComponent(string template)
    {
        var building = Scene.Instantiate(Assets.Load<Template>(template)!);
        var pictures = building.GetComponentInChildren<BaseBuildingSpriteComponent>(includeInactive: true);
        Scene.DestroyNow(building);
        return pictures is not null;
    }

    private static bool IsInAnyShop(MapElementMaster master) => MapElementExtensions.IsResourceBuilding(master) || MapElementExtensions.IsDefenceBuilding(master)
        || MapElementExtensions.IsOtherBuilding(master) || MapElementExtensions.IsTrap(master);

    private bool RequireTemplate(VKBuildingType type, string path) => Require(type, path, Assets.Contains<Template>(path));

    /// <summary>
    /// Returns the condition, so that callers can skip checks that depend on it. Equal messages,
    /// such as one from each level of a building, merge into one in the set.
    /// </summary>
    private bool Require(VKBuildingType type, string requirement, bool exists)
    {
        if (!exists)
            missing.Add($"{type} (VKBuildingType) lacks {requirement}");
        return exists;
    }
}
