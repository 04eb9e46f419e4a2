namespace Tovari.Server;

/// <summary>Draws cards with the rates that the client displays.</summary>
public class GachaHandler : ServiceHandler, GachaService
{
    public GachaLineup GetLineup()
    {
        var gachas = GachaOffers.Create();
        foreach (var step in gachas.Values.SelectMany(static gacha => gacha.PriceSettings.Values))
            step.Played = Server.GetState<GachaPlays>().Get(Account.Id, step.Id);
        return new() { NextUpateTime = TimeService.UtcNow.AddHours(1), BaseSettings = gachas };
    }

    public PlayGachaResult Play(int baseId, int priceId)
    {
        if (!GetLineup().BaseSettings.TryGetValue(baseId, out var gacha) || !gacha.PriceSettings.TryGetValue(priceId, out var step))
            throw new VokCommonException("現在ご利用できないガチャです。");
        var checker = new GachaPlayableChecker(gacha, step);
        checker.Check();
        Player.CheckCardBoxSpace(step.Number);
        checker.Pay();
        var random = new Random((int)RandomUtils.RandomNonSync.Next());
        var result = new PlayGachaResult
        {
            Playeds = { [priceId] = Server.GetState<GachaPlays>().AddPlay(Account.Id, priceId) },
            AddCardTypeIds = [.. Enumerable.Range(0, step.Number).Select(_ => Draw(gacha.DisplayRateMaps[priceId], random))],
        };
        result.AddCards(Player);
        Server.Save<GachaPlays>();
        Save();
        return result;
    }

    /// <summary>Draws one card type. Rates are multiples of 0.01 %, so integers can represent them exactly.</summary>
    internal static int Draw(List<GachaRateData> rates, Random random)
    {
        var remainingSteps = random.Next((int)(rates.Sum(static rate => rate.Rate) * GachaOffers.RateStepsPerPercent));
        // Subtract the rates one by one. The card whose rate makes the number negative is drawn.
        return rates.First(rate => (remainingSteps -= (int)(rate.Rate * GachaOffers.RateStepsPerPercent)) < 0).CardTypeId;
    }
}

/// <summary>
/// How often each user has used each price option of a gacha, and when he last did. Each key consists of a user id, a space and a price id.
/// </summary>
public class GachaPlays
{
    public Dictionary<string, DateTime> LastTimes { get; set; } = [];

    public Dictionary<string, int> Counts { get; set; } = [];

    public GachaPlayed Get(long userId, int priceId)
    {
        var count = Counts.GetValueOrDefault($"{userId} {priceId}");
        return new() { IsCurrentStep = true, IsPlayed = count > 0, CurrentCount = count, LastPlayedTime = LastTimes.GetValueOrDefault($"{userId} {priceId}") };
    }

    public GachaPlayed AddPlay(long userId, int priceId)
    {
        Counts[$"{userId} {priceId}"] = Get(userId, priceId).CurrentCount + 1;
        LastTimes[$"{userId} {priceId}"] = TimeService.UtcNow;
        return Get(userId, priceId);
    }
}

internal static class GachaOffers
{
    /// <summary>Rates are multiples of 0.01 %.</summary>
    public const int RateStepsPerPercent = 100;

    private const int MinutesPerDay = 24 * 60;

    private static readonly Dictionary<CardRarity, decimal> castleGateGachaRarityShares = new()
    {
        [CardRarity.SSR] = 3, [CardRarity.SR] = 12, [CardRarity.R] = 50, [CardRarity.UC] = 15, [CardRarity.C] = 20,
    };

    private static readonly Dictionary<CardRarity, decimal> dailyGachaRarityShares = new()
    {
        [CardRarity.SR] = 1, [CardRarity.R] = 24, [CardRarity.UC] = 30, [CardRarity.C] = 45,
    };

    public static Dictionary<int, GachaBaseSetting> Create() => new[]
    {
        CreateGacha(1, "城門の召募", castleGateGachaRarityShares, new GachaPriceSetting
        {
            Id = 1, Resource = ResourceType.Gems, DefaultPrice = 20, BaseNumber = 1, LabelName = "draw_1", DetailsTabText = "1回召募", IsBanner = true,
        }, new GachaPriceSetting
        {
            Id = 2, Resource = ResourceType.Gems, DefaultPrice = 200, BaseNumber = 10, PlusNumber = 1, LabelName = "draw_10", DetailsTabText = "10回召募",
            IsButtonRed = true,
        }),
        // Free, but only once a day: with ResourceType.Time, the price is the number of minutes between two draws.
        CreateGacha(2, "毎日の召募", dailyGachaRarityShares, new GachaPriceSetting
        {
            Id = 3, Resource = ResourceType.Time, DefaultPrice = MinutesPerDay, BaseNumber = 1, LabelName = "draw_free", IsBanner = true,
        }),
    }.ToDictionary(static gacha => gacha.Id);

    private static GachaBaseSetting CreateGacha(int id, string name, Dictionary<CardRarity, decimal> shares, params GachaPriceSetting[] prices)
    {
        foreach (var price in prices)
            (price.BaseId, price.RarityRates) = (id, shares);
        return new()
        {
            Id = id,
            Name = name,
            Priority = -id,
            Banners = 1,
            EndTimestamp = DateTime.MaxValue,
            PriceSettings = prices.ToDictionary(static price => price.Id),
            DisplayRateMaps = prices.ToDictionary(static price => price.Id, _ => CreateRates(shares)),
            Caution = "同じ将兵が重なることがあります。\n提供割合は将兵ごとの割合です。",
        };
    }

    /// <summary>Divides each rarity's share evenly among its cards. The first cards get the remainder.</summary>
    private static List<GachaRateData> CreateRates(Dictionary<CardRarity, decimal> shares)
    {
        var rates = new List<GachaRateData>();
        foreach (var (rarity, share) in shares)
        {
            var types = Master<CardType>.GetList().FindAll(type => type.Rarity == rarity && CanBeDrawn(type));
            var (each, rest) = Math.DivRem((int)(share * RateStepsPerPercent), types.Count);
            rates.AddRange(types.Select((type, i) => new GachaRateData { CardTypeId = type.Id, Rate = (each + (i < rest ? 1 : 0)) / (decimal)RateStepsPerPercent }));
        }
        return rates;
    }

    /// <summary>
    /// Returns whether the card can be drawn: it must be released and unevolved, and able to evolve unless it is an experience card.
    /// </summary>
    private static bool CanBeDrawn(CardType type) => type.IsReleased && type.IsFirstEvolution() && (!type.IsFinalEvolution() || type.IsExpCard());
}
