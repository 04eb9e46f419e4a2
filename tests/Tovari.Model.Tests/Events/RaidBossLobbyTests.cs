/*
 * Checks that a raid lobby keeps its maps sorted by id and updates a listed map in place, so that
 * references held elsewhere stay current. The maps are read from FlatBuffers data, as built by the
 * Map helper.
 */
using Google.FlatBuffers;
using Velmora.RaidBossEvent;

namespace Tovari;

public class RaidBossLobbyTests
{
    [Fact]
    public void Replacing_a_listed_map_updates_the_existing_object()
    {
        var lobby = new RaidBossEventLobbyInfo([Map(30), Map(10), Map(20)]);
        var listed = lobby.GetById(20)!;

        lobby.InsertOrReplace(Map(15));
        var update = Map(20, hp: 3, isFirst: false);
        lobby.InsertOrReplace(update);
        Assert.Equal(Make.SerializeToString(update), Make.SerializeToString(listed));
        // The notification is for map 15, so this object must ignore it and keep its 3 hit points.
        listed.UpdateFromNotify(new RaidBossChangeNotify { MapId = 15, Hp = 1 });

        Assert.Equal([10, 15, 20, 30], lobby.Maps!.Select(m => m.MapId));
        Assert.Same(listed, lobby.Maps![2]);
        Assert.Equal((3, 102), (listed.Hp, listed.StageTypeIdDictionary![Difficulty.Normal]));
    }

    /// <summary>
    /// The parameters also set the reward flag and the member count, so a replacement differs in
    /// several fields at once.
    /// </summary>
    private static RaidBossEventMap Map(long id, int hp = 9, bool isFirst = true)
    {
        var builder = new FlatBufferBuilder(32);
        builder.Finish(RaidBossEventMapData.CreateRaidBossEventMapData(builder, id, hp: hp, stage2TypeId: 102, firstTimeAttack: isFirst, gotReward: !isFirst, membersCount: hp).Value);
        var map = new RaidBossEventMap();
        map.Deserialize(RaidBossEventMapData.GetRootAsRaidBossEventMapData(builder.DataBuffer));
        return map;
    }
}
