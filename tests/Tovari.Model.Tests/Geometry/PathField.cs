namespace Tovari;

/// <summary>A field that is empty at first. Houses, towers and fences are placed by column and row.</summary>
internal class PathField : Field
{
    public const int SIZE = EXPECTED_WIDTH;

    private int lastId;

    public T Place<T>(T element, int x, int y)
        where T : MapElement
    {
        element.ObjectId = ++lastId;
        element.Reposition(Map.GetPosFromXY(x, y));
        AddMapElement(element);
        return element;
    }

    public void Destroy(MapElement element)
    {
        ((IDestructible)element).SetHpToZero();
        DestroyBuilding(element);
    }

    public bool IsFree(int x, int y, int size) =>
        new VectorInt2(size, size).All().All(cell => GetMapElement(Map.GetPosFromXY(x + cell.x, y + cell.y)) == null);

    /// <summary>Creates a field with buildings and walls at random positions that don't overlap.</summary>
    public static PathField CreateRandom(int seed, int buildings, int walls)
    {
        var random = new Random(seed);
        var field = new PathField();
        for (var tries = 0; tries < 4000 && (buildings > 0 || walls > 0); tries++)
        {
            var (x, y) = (random.Next(3, 37) * 2, random.Next(3, 37) * 2);
            var size = buildings > 0 ? 6 : 2;
            if (!field.IsFree(x, y, size))
                continue;
            if (buildings-- > 0)
                field.Place(random.Next(2) == 0 ? new House() : new Tower(), x, y);
            else if (walls-- > 0)
                field.Place(new Fence(), x, y);
        }
        return field;
    }

    private static MapElementMaster CreateMaster(MapType type)
    {
        var id = MapElement.GetId(type, 0, 0);
        return SampleTable.Create(builder => MapElementMaster.CreateMapElementMaster(builder, id: id, buildingType: id));
    }

    /// <summary>Allows <see cref="Destroy"/> to change the hit points of an element, which are protected.</summary>
    private interface IDestructible
    {
        void SetHpToZero();
    }

    public class House : Building, IDestructible
    {
        private static readonly MapElementMaster master = CreateMaster(MapType.Cannon);

        public House()
        {
            ForceNormalState();
            Load(master);
        }

        public override MapType MapType => MapType.Cannon;

        public override bool[,] GetRoomsInternal() => Rooms.COMMON_6_6;

        public override bool[,] GetMatrix() => Matrix.COMMON_6_6;

        public void SetHpToZero() => hp = 0;
    }

    /// <summary>A separate class, so that a path finder can target only some of the buildings.</summary>
    public class Tower : House;

    public class Fence : Wall, IDestructible
    {
        private static readonly MapElementMaster master = CreateMaster(MapType.Wall);

        public Fence()
        {
            ForceNormalState();
            Load(master);
        }

        public void SetHpToZero() => hp = 0;
    }
}
