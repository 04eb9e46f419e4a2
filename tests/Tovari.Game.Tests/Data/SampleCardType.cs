/*
 * Builds a card type with only an ID by writing a real buffer and reading it back.
 */
using Google.FlatBuffers;

namespace Tovari;

internal static class SampleCardType
{
    public static CardType Create(int id)
    {
        var builder = new FlatBufferBuilder(32);
        CardType.FinishCardTypeBuffer(builder, CardType.CreateCardType(builder, id: id));
        return Table.GetRootAsCardType<CardType>(new ByteBuffer(builder.SizedByteArray()));
    }
}
