using Tovari.Engine;

namespace Tovari;

public enum AppealBannerType
{
    Gacha,
    Event,
}

/// <summary>An event or a gacha that the home screen advertises.</summary>
public sealed class AppealBannerTarget : IEquatable<AppealBannerTarget>
{
    private AppealBannerTarget(AppealBannerType type) => Type = type;

    public AppealBannerType Type { get; }

    public CampaignData.StageCategory StageCategory { get; private init; }

    public IEventMaster? EventMaster { get; private init; }

    public GachaBaseSetting? GachaSetting { get; private init; }

    /// <summary>Number of the gacha's picture, from 1. Chosen at random when the picture is loaded.</summary>
    public int BannerNumber { get; private set; } = 1;

    /// <summary>Id of the event, or −1 for a gacha.</summary>
    public int EventId => EventMaster?.Id ?? -1;

    /// <summary>The name of the event or gacha. The banner displays it unless there is a <see cref="RequiredCastleLevelText"/>.</summary>
    public string Name => GachaSetting?.Name ?? EventMaster!.Title;

    public Texture? Texture { get; private set; }

    /// <summary>Text with the castle level that the event requires; null if the player's castle is large enough, and for gachas.</summary>
    public string? RequiredCastleLevelText { get; private init; }

    public static AppealBannerTarget CreateForEvent(IEventMaster eventMaster, CampaignData.StageCategory stageCategory)
        => new(AppealBannerType.Event)
        {
            EventMaster = eventMaster,
            StageCategory = stageCategory,
            RequiredCastleLevelText = Player.Instance!.Field.GetCastleLevel() < eventMaster.ReleaseCastleLevel ? $"城レベル{eventMaster.ReleaseCastleLevel + 1}から" : null,
        };

    public static AppealBannerTarget CreateForGacha(GachaBaseSetting gachaSetting) => new(AppealBannerType.Gacha) { GachaSetting = gachaSetting };

    /// <summary>Returns the picture; null if it is missing. The banner works without it.</summary>
    public Texture? GetTexture()
    {
        if (Texture != null)
            return Texture;
        if (GachaSetting != null)
            BannerNumber = RandomUtils.RangeNonSync(1, GachaSetting.Banners + 1);
        return Texture = Resources2.Load<Texture>(
            GachaSetting != null ? $"UI/UIResource/UIImages/banner_gacha_{GachaSetting.Id}_{BannerNumber}.png" : UIUtils.GetAppealBannerPath(EventMaster!),
            allowNull: true);
    }

    /// <param name="sender">The home screen.</param>
    public void OnClicked(SceneObject? sender)
    {
        if (GachaSetting != null)
            new PremiumGachaUIAction(GachaSetting.Id, BannerNumber).Perform(sender);
        else if (RequiredCastleLevelText != null)
            new NotificationLabelUIAction(RequiredCastleLevelText + "参加できます", UIUtils.WARNING_COLOR).Perform();
        else
        {
            GameLogicComponent.Instance!.GuaranteeCampaignDataAndExecute(() =>
            {
                CheckAttackMenuUIAction.TryPerform(Player.Instance!, AttackMenuUIView.Tab.Event, sender);
                EventMaster!.CreateMainUI();
            });
        }
    }

    public void Destroy()
    {
        if (Texture != null)
            Resources2.Release(Texture);
        Texture = null;
    }

    /// <summary>Ignores the picture.</summary>
    public bool Equals(AppealBannerTarget? other)
        => other != null && Type == other.Type && GachaSetting?.Id == other.GachaSetting?.Id && EventId == other.EventId && RequiredCastleLevelText == other.RequiredCastleLevelText;

    public override bool Equals(object? obj) => Equals(obj as AppealBannerTarget);

    public override int GetHashCode() => HashCode.Combine(Type, GachaSetting?.Id, EventId);

    public override string ToString() =>
        $"\nType={Type}, GachaSetting={GachaSetting?.Id.ToString() ?? "null"}, BannerNumber={BannerNumber}, EventId={EventId}, Texture={Texture?.Name ?? "null"}";
}
