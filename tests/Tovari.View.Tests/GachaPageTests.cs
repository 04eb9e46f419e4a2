/*
 * Feeds the card-drawing screen a made-up server response with one page for each button count from
 * one to eight, and checks the geometry of these pages at two screen sizes. CreateGacha and
 * CreateOffer build the response; FindLayoutErrors then compares the buttons with their page, and
 * the texts with their button. Both comparisons go through FindMisplacedParts, which works on the
 * pixel boxes from GetBox, so the device gets its size before the view opens.
 */
using System.Numerics;

namespace Tovari;

/// <summary>Tests the layout of the buttons that draw cards. Servers can offer many of them, at any price.</summary>
[Collection("Shared state")]
public sealed class GachaPageTests : OnlineTest
{
    private const int MaxButtons = 8;

    /// <summary>Minimum height of texts, in pixels.</summary>
    private const float MinTextHeight = 16;

    [Theory]
    [InlineData(1280, 720)]
    [InlineData(960, 1080)]
    public void One_to_eight_draw_buttons_fit_on_a_page_without_overlap(int width, int height)
    {
        World.Module<Drawing>().Device = new NullDevice(width, height);
        new PremiumGachaUIAction(-1, -1).Perform();
        Respond<GetGachaLineupCommand>(new GachaLineup
        {
            NextUpateTime = DateTime.MaxValue, BaseSettings = Enumerable.Range(1, MaxButtons).ToDictionary(static buttonCount => buttonCount, CreateGacha),
        });
        Step(1);
        var pages = GUIViewNGUI.GetFirstView<PremiumGachaUIView>()!.RootObject!.GetComponentsInChildren<PremiumGachaScrollItemComponent>(includeInactive: true);
        // Without this check, a missing page or button would go unnoticed, because the layout
        // check finds no fault in what isn't there.
        Assert.Equal(Enumerable.Range(1, MaxButtons), pages.Select(static page => GetDrawButtons(page).Count).Order());
        ErrorList.AssertEmpty(pages.SelectMany(static page => FindLayoutErrors(page).Select(fault => $"{GetDrawButtons(page).Count} buttons: {fault}")));
    }

    /// <summary>
    /// Offer ids start at 0, so the page with 8 buttons gets ids 0 to 7: three for gems, three for
    /// gold and two for time.
    /// </summary>
    private static GachaBaseSetting CreateGacha(int buttonCount) => new()
    {
        Id = buttonCount, EndTimestamp = DateTime.MaxValue, PriceSettings = Enumerable.Range(0, buttonCount).ToDictionary(static id => id, CreateOffer),
    };

    /// <summary>Creates an offer. Depending on its id, it costs many gems, costs a lot of gold, or is free but can't be used again yet.</summary>
    private static GachaPriceSetting CreateOffer(int id) => new()
    {
        Id = id,
        Resource = (id % 3) switch { 0 => ResourceType.Gems, 1 => ResourceType.Gold, _ => ResourceType.Time },
        DefaultPrice = id % 3 == 1 ? 150000 : 12800,
        IsLimitedPurchaseGems = id % 3 == 0,
        LabelName = "draw_10",
        Played = new() { IsCurrentStep = true, IsPlayed = true, LastPlayedTime = TimeService.UtcNow },
    };

    private static List<Widget> GetDrawButtons(PremiumGachaScrollItemComponent page)
        => [.. page.SceneObject.GetComponentsInChildren<PremiumGachaPlayButtonComponent>(includeInactive: true).Select(static button => button.SceneObject.GetComponent<Widget>()!)];

    private static IEnumerable<string> FindLayoutErrors(PremiumGachaScrollItemComponent page)
    {
        var buttons = GetDrawButtons(page);
        foreach (var fault in FindMisplacedParts(page.SceneObject.GetComponent<Widget>()!, buttons))
            yield return fault;
        foreach (var button in buttons)
        {
            List<Widget> texts = [.. button.SceneObject.GetComponentsInChildren<Widget>().Where(static it => it is Label || it.Name.StartsWith("LabelSprite"))];
            foreach (var fault in FindMisplacedParts(button, texts))
                yield return fault;
            // Only the height counts, and a text of exactly 16 pixels passes.
            foreach (var text in texts.Where(static text => GetBox(text) is var (min, max) && max.Y - min.Y < MinTextHeight))
                yield return $"{text.Name} is too small";
        }
    }

    /// <summary>Returns a message for each part that extends beyond the whole widget, and for each pair of overlapping parts.</summary>
    private static IEnumerable<string> FindMisplacedParts(Widget whole, List<Widget> parts)
    {
        var (low, high) = GetBox(whole);
        for (var i = 0; i < parts.Count; i++)
        {
            var (min, max) = GetBox(parts[i]);
            // Vector2.Min and Max work per axis, so a part that sticks out on one axis is enough:
            // with low (0, 0) and min (-1, 5), the minimum is (-1, 0). Touching the border is
            // allowed.
            if (Vector2.Min(min, low) != low || Vector2.Max(max, high) != high)
                yield return $"{parts[i].Name} extends beyond {whole.Name}";
            // Compares with earlier parts only, so that no part meets itself and no pair is
            // reported twice.
            foreach (var other in parts.Take(i))
            {
                var (otherMin, otherMax) = GetBox(other);
                // Size of the intersection. X ranges 0 to 100 and 90 to 200 share 100 - 90 = 10
                // pixels; a gap gives a negative number and touching edges give 0, neither of
                // which is an overlap.
                var shared = Vector2.Min(max, otherMax) - Vector2.Max(min, otherMin);
                if (shared is { X: > 0, Y: > 0 })
                    yield return $"{parts[i].Name} overlaps {other.Name}";
            }
        }
    }

    private static (Vector2 Min, Vector2 Max) GetBox(Widget widget)
    {
        // Drops the depth.
        var corners = widget.WorldCorners.Select(static corner => GameEnvironment.GetNGUICamera()!.WorldToScreen(corner)).Select(static corner => new Vector2(corner.X, corner.Y));
        return (corners.Aggregate(Vector2.Min), corners.Aggregate(Vector2.Max));
    }
}
