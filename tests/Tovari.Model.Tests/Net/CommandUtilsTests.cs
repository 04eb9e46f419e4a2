namespace Tovari;

public sealed class CommandUtilsTests
{
    private static readonly string[]? Missing = null;

    [Fact]
    public void Records_are_told_in_logs()
    {
        Assert.Equal("System.String[null]", CommandUtils.ArrayToString(Missing));
        Assert.Equal("System.String[2]:{a,null,};", CommandUtils.ArrayToString(["a", null]));
        Assert.Equal("System.Int32[2,3]:{[1,2,3,][4,5,6,]};", CommandUtils.ArrayToString(new[,] { { 1, 2, 3 }, { 4, 5, 6 } }));
        Assert.Equal("(Dictionary<System.Int32,System.Int32[]>)(s:1)[7:123];", CommandUtils.DictionaryToString(new Dictionary<int, int[]> { [7] = [1, 2, 3] }));
    }

    [Fact]
    public void Numbers_that_grow_evenly_travel_as_small_ones()
    {
        int[] times = [100, 205, 320];
        CommandUtils.ArrayToDiffArray(times, 100);
        Assert.Equal([100, 5, 15], times);
        CommandUtils.DiffArrayToArray(times, 100);
        Assert.Equal([100, 205, 320], times);
    }

    [Fact]
    public void Amounts_are_kept_by_their_kind()
    {
        Assert.Equal([0], CommandUtils.GetArrayFromEnumDict(new Dictionary<ResourceType, int> { [ResourceType.Gems] = 0 }));
        var amounts = CommandUtils.GetArrayFromEnumDict(new Dictionary<ResourceType, int> { [ResourceType.Gems] = 7, [ResourceType.Gold] = 0 });
        Assert.Equal([0, 0, 0, 7], amounts);
        Assert.Equal([new(ResourceType.Gems, 7)], CommandUtils.GetEnumDictFromArray<ResourceType>(amounts));
    }

    [Fact]
    public void Cards_are_found_by_what_a_message_says_of_them()
    {
        var player = new Player();
        Assert.Equal([null], CommandUtils.GetCardSet(player, [-1]));
        Assert.Equal("キャラが存在しません。", Assert.Throws<VokCommonException>(() => CommandUtils.GetCardDictionary(player, new Dictionary<long, int> { [5] = 1 })).Message);
    }
}
