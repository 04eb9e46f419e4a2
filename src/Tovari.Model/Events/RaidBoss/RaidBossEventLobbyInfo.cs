using Tovari;

namespace Velmora.RaidBossEvent;

/// <summary>
/// A player's list of raid maps, sorted by id: the maps in which he takes part, and those whose owners have asked other players for help.
/// </summary>
public class RaidBossEventLobbyInfo : IFlatSerializable<RaidBossEventLobbyData>, IBaseFlatSerializable
{
    private RaidBossEventMap[]? maps;

    public RaidBossEventLobbyInfo()
    {
    }

    public RaidBossEventLobbyInfo(RaidBossEventMap[] maps)
    {
        this.maps = maps;
        Sort();
    }

    public RaidBossEventMap[]? Maps => maps;

    public void Sort()
    {
        if (maps != null)
            Array.Sort(maps, (a, b) => a.MapId.CompareTo(b.MapId));
    }

    public RaidBossEventMap? GetById(long mapId) => Array.Find(maps ?? [], m => m.MapId == mapId);

    /// <summary>
    /// Adds the map. If a map with the same id is listed, updates that object instead of replacing it, because screens keep references to it.
    /// </summary>
    public void InsertOrReplace(RaidBossEventMap? map)
    {
        if (map == null)
            return;
        if (GetById(map.MapId) is { } listed)
        {
            listed.CopyFromMap(map);
            return;
        }
        maps = [.. maps ?? [], map];
        Sort();
    }

    public Offset<RaidBossEventLobbyData> Serialize(FlatBufferBuilder fbb, bool finalize)
    {
        var lobby = RaidBossEventLobbyData.CreateRaidBossEventLobbyData(
            fbb, RaidBossEventLobbyData.CreateMapsVector(fbb, FlatArray.Serialize(fbb, maps ?? [])));
        if (finalize)
            RaidBossEventLobbyData.FinishRaidBossEventLobbyDataBuffer(fbb, lobby);
        return lobby;
    }

    public void Deserialize(RaidBossEventLobbyData data)
    {
        maps = FlatArray.Deserialize<RaidBossEventMap, RaidBossEventMapData>(data.MapsLength, data.GetMaps);
        Sort();
    }

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);
}
