/*
 * Builds card types for tests from a few fields, where a null symbol is left out of the record.
 */
namespace Tovari;

internal static class SampleCardType
{
    public static CardType Create(int id, int unitTotalCount = 0, int unitCountPerLine = 0, string? symbol = null)
        => SampleTable.Create(builder => CardType.CreateCardType(
            builder, id: id, symbol: symbol == null ? default : builder.CreateString(symbol), unitTotalCount: unitTotalCount, unitCountPerLine: unitCountPerLine));
}
