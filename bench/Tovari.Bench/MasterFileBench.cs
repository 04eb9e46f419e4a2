/*
 * Builds 5,000 generated cards once, turns them into a master file and a JSON text, and times
 * reading each back. The file is made through the static Master stores: they are filled card by
 * card, then saved as a whole to memory. Loading goes through the same static stores, so the
 * benchmark replaces the cards that other code in the process would see there.
 */
using Google.FlatBuffers;
using Newtonsoft.Json;

namespace Tovari.Bench;

/// <summary>
/// Measures loading a master file with 5,000 cards. Compared with the same cards as JSON. Each card's name is read as well, because masters decode
/// texts only when they are read.
/// </summary>
public sealed class MasterFileBench : IBench
{
    private const int Count = 5000;

    public void Run(TextWriter output)
    {
        var cards = Enumerable.Range(1, Count).Select(i => new Card(i)).ToArray();
        var file = Write(cards);
        var json = JsonConvert.SerializeObject(cards);

        var ours = BenchTimer.MeasureBestMilliseconds(() => Load(file));
        // Keyed by ID, because the master side also ends with a dictionary of cards.
        var theirs = BenchTimer.MeasureBestMilliseconds(() => JsonConvert.DeserializeObject<Card[]>(json)!.ToDictionary(c => c.Id));
        output.WriteLine($"loading a master file: {ours:0.000} ms, from JSON {theirs:0.000} ms ({theirs / ours:0.0} times as long)");
    }

    private static void Load(byte[] file)
    {
        // Each round needs a new stream, because one that was read stays at its end.
        Masters.LoadAll(new MemoryStream(file));
        foreach (var card in Master<CardType>.Dictionary.Values)
            _ = card.Name;
    }

    /// <summary>
    /// Masters.SaveAll is handed only the stream, so the cards must be in Master&lt;CardType&gt;
    /// before the call. Clearing first keeps entries of earlier code out of that store.
    /// </summary>
    private static byte[] Write(Card[] cards)
    {
        Master<MasterParams>.ForceClearAll();
        Master<MasterParams>.Add(0, new MasterParams());
        Master<CardType>.ForceClearAll();
        foreach (var card in cards)
            Master<CardType>.Add(card.Id, Write(card));
        var file = new MemoryStream();
        Masters.SaveAll(file);
        return file.ToArray();
    }

    /// <summary>
    /// Strings and vectors must be finished before their table is started. That holds here because
    /// C# evaluates all arguments before CreateCardType runs.
    /// </summary>
    private static CardType Write(Card card)
    {
        var builder = new FlatBufferBuilder(512);
        CardType.FinishCardTypeBuffer(builder, CardType.CreateCardType(
            builder,
            symbol: builder.CreateString(card.Symbol),
            id: card.Id,
            name: builder.CreateString(card.Name),
            nameShort: builder.CreateString(card.NameShort),
            flavor: builder.CreateString(card.Flavor),
            element: card.Element,
            branch: card.Branch,
            rarity: card.Rarity,
            skillId: card.SkillId,
            maxRange: card.MaxRange,
            velocity: card.Velocity,
            initialHp: card.InitialHp,
            maxHp: card.MaxHp,
            initialAbility: card.InitialAbility,
            maxAbility: card.MaxAbility,
            evolutionMaterials: CardType.CreateEvolutionMaterialsVector(builder, card.EvolutionMaterials),
            extendedMaxHpArray: CardType.CreateExtendedMaxHpArrayVector(builder, card.ExtendedMaxHpArray)));
        // SizedByteArray copies just the used part of the builder's buffer, so the card doesn't
        // hold on to spare space.
        return CardType.GetRootAsCardType(new ByteBuffer(builder.SizedByteArray()));
    }

    private sealed class Card
    {
        public string Symbol = "";
        public int Id;
        public string Name = "";
        public string NameShort = "";
        public string Flavor = "";
        public CardElement Element;
        public CardBranch Branch;
        public CardRarity Rarity;
        public int SkillId;
        public int MaxRange;
        public int Velocity;
        public int InitialHp;
        public int MaxHp;
        public int InitialAbility;
        public int MaxAbility;
        public int[] EvolutionMaterials = [];
        public int[] ExtendedMaxHpArray = [];

        /// <summary>
        /// Json.NET prefers this constructor. Without it, it would call Card(int) and build texts
        /// that it then overwrites.
        /// </summary>
        public Card()
        {
        }

        /// <summary>
        /// Card 250 gets symbol "2" by integer division, skill 1250, and 350 to 550 HP. Up to 100
        /// cards share a symbol, but names differ.
        /// </summary>
        public Card(int id)
        {
            (Id, Symbol, Name, NameShort) = (id, $"{id / 100}", $"見習い剣士 {id}", "見習い");
            Flavor = $"粉だらけの手で、はじめて剣を握った。{id}";
            (Element, Branch, Rarity) = (CardElement.Fire, CardBranch.Archer, CardRarity.SR);
            (SkillId, MaxRange, Velocity, InitialHp, MaxHp, InitialAbility, MaxAbility) = (id + 1000, 7, 10, id + 100, id + 300, id + 10, id + 40);
            (EvolutionMaterials, ExtendedMaxHpArray) = ([80000101, 80000102, id], [id + 320, id + 340, id + 360, id + 380]);
        }
    }
}
