/*
 * Checks the helpers that format collections for logs, make arrays compact for sending, and look
 * up a player's cards by id.
 */
namespace Tovari;

public sealed class CommandUtilsTests
{
    /// <summary>
    /// The declared type matters: null has no type at runtime, so the element type in the log can
    /// only come from the type argument.
    /// </summary>
    private static readonly string[]? NullArray = null;

    [Fact]
    public void Arrays_and_dictionaries_are_formatted_for_logs()
    {
        Assert.Equal("System.String[null]", CommandUtils.ArrayToString(NullArray));
        Assert.Equal("System.String[2]:{a,null,};", CommandUtils.ArrayToString(["a", null]));
        Assert.Equal("System.Int32[2,3]:{[1,2,3,][4,5,6,]};", CommandUtils.ArrayToString(new[,] { { 1, 2, 3 }, { 4, 5, 6 } }));
        Assert.Equal("(Dictionary<System.Int32,System.Int32[]>)(s:1)[7:123];", CommandUtils.DictionaryToString(new Dictionary<int, int[]> { [7] = [1, 2, 3] }));
    }

    [Fact]
    public void Evenly_growing_numbers_are_encoded_as_small_differences()
    {
        int[] times = [100, 205, 320];
        // Works in place and subtracts the expected step of 100 from each difference: 205 - 100 -
        // 100 = 5 and 320 - 205 - 100 = 15. The first element stays as it is, and decoding needs
        // the same step.
        CommandUtils.ArrayToDiffArray(times, 100);
        Assert.Equal([100, 5, 15], times);
        CommandUtils.DiffArrayToArray(times, 100);
        Assert.Equal([100, 205, 320], times);
    }

    [Fact]
    public void Amounts_are_stored_in_an_array_indexed_by_resource_type()
    {
        // The array ends at the highest type with an amount other than zero, but has at least one
        // element. Zeros are dropped on the way back, so Gold is missing from the result below.
        Assert.Equal([0], CommandUtils.GetArrayFromEnumDict(new Dictionary<ResourceType, int> { [ResourceType.Gems] = 0 }));
        var amounts = CommandUtils.GetArrayFromEnumDict(new Dictionary<ResourceType, int> { [ResourceType.Gems] = 7, [ResourceType.Gold] = 0 });
        Assert.Equal([0, 0, 0, 7], amounts);
        Assert.Equal([new(ResourceType.Gems, 7)], CommandUtils.GetEnumDictFromArray<ResourceType>(amounts));
    }

    [Fact]
    public void Card_lookup_returns_null_for_no_card_and_throws_for_unknown_ids()
    {
        var player = new Player();
        // The id -1 stands for an empty place and gives null, while any other id must belong to a
        // card of the player.
        Assert.Equal([null], CommandUtils.GetCardSet(player, [-1]));
        Assert.Equal("キャラが存在しません。", Assert.Throws<VokCommonException>(() => CommandUtils.GetCardDictionary(player, new Dictionary<long, int> { [5] = 1 })).Message);
    }
}
