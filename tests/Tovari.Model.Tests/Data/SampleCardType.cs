using Google.FlatBuffers;

namespace Tovari;

internal static class SampleCardType
{
    public static CardType Create(int id, int unitTotalCount = 0, int unitCountPerLine = 0, string? symbol = null)
    {
        var builder = new FlatBufferBuilder(32);
        var name = symbol == null ? default : builder.CreateString(symbol);
        CardType.FinishCardTypeBuffer(
            builder, CardType.CreateCardType(builder, id: id, symbol: name, unitTotalCount: unitTotalCount, unitCountPerLine: unitCountPerLine));
        return Table.GetRootAsCardType<CardType>(new ByteBuffer(builder.SizedByteArray()));
    }
}
