using Google.FlatBuffers;

namespace Tovari;

internal static class SampleCardType
{
    public static CardType Create(int id, int unitTotalCount = 0, int unitCountPerLine = 0)
    {
        var builder = new FlatBufferBuilder(32);
        CardType.FinishCardTypeBuffer(
            builder, CardType.CreateCardType(builder, id: id, unitTotalCount: unitTotalCount, unitCountPerLine: unitCountPerLine));
        return Table.GetRootAsCardType<CardType>(new ByteBuffer(builder.SizedByteArray()));
    }
}
