using Tovari.Engine;

namespace Tovari;

/// <summary>What is seen in a scene: the place, and up to two people in it. Who speaks comes by himself.</summary>
public class ScenarioStage : Component
{
    private const float FadeTime = 0.4f;

    /// <summary>In front of the people and behind the buttons.</summary>
    private const int CardDepth = 20;

    /// <summary>What shines in a place at night lies over it.</summary>
    private const string LightsEnding = "Lights";

    private SceneObject? card;

    public TextureWidget? Place { get; set; }

    /// <summary>Where the scene was before, while the new place comes.</summary>
    public TextureWidget? FormerPlace { get; set; }

    public TextureWidget? Lights { get; set; }

    /// <summary>Shows that a card waits for the player, as it covers the paper that would.</summary>
    public SceneObject? CardSign { get; set; }

    public Color EveningPlace { get; set; } = Color.Neutral;

    public Color EveningPeople { get; set; } = Color.Neutral;

    public Color NightPlace { get; set; } = Color.Neutral;

    public Color NightPeople { get; set; } = Color.Neutral;

    public ScenarioFigure? Left { get; set; }

    public ScenarioFigure? Right { get; set; }

    private ScenarioFigure[] Figures => [Left!, Right!];

    public static string GetPlacePath(string name) => "Stories/Places/" + name;

    public static string GetCardPath(string name) => "UI/Prefabs/Stories/" + name;

    public void SetPlace(ScenarioPlace place)
    {
        (FormerPlace!.Texture, FormerPlace.Color) = (Place!.Texture, Place.Color);
        Place.Texture = Resources2.Load<Texture>(GetPlacePath(place.Name), allowNull: false);
        (Place.Color, var light) = place.Light switch
        {
            ScenarioLight.Evening => (EveningPlace, EveningPeople),
            ScenarioLight.Night => (NightPlace, NightPeople),
            _ => (Color.Neutral, Color.Neutral),
        };
        Lights!.Texture = place.Light == ScenarioLight.Night ? Resources2.Load<Texture>(GetPlacePath(place.Name + LightsEnding), allowNull: true) : null;
        Appear(Place.SceneObject);
        foreach (var figure in Figures)
        {
            figure.Light = light;
            figure.Leave();
        }
    }

    /// <param name="speaker">Null for whom nobody knows.</param>
    public void Speak(ScenarioPage page, ScenarioSpeaker? speaker)
    {
        var own = speaker is { Picture.Length: > 0 } ? Seat(page.Speaker, null, speaker) : null;
        own?.Say(page.Mood, speaker!);
        foreach (var figure in Figures)
        {
            // A voice from nowhere changes nothing: who stands there may well listen.
            if (figure != own)
                figure.Listen();
        }
    }

    public void Enter(string name, ScenarioSide? side, ScenarioSpeaker? speaker)
    {
        if (speaker is { Picture.Length: > 0 })
            Seat(name, side, speaker);
    }

    /// <param name="name">Empty for everyone.</param>
    public void Leave(string name)
    {
        foreach (var figure in Figures)
        {
            if (name.Length == 0 || figure.Who == name)
                figure.Leave();
        }
    }

    public void ShowCard(string name)
    {
        HideCard();
        card = Scene.Instantiate(Resources2.LoadPrefab(GetCardPath(name), allowNull: false)!, Transform);
        card.SetLayerRecursively(SceneObject.Layer);
        card.GetComponent<Panel>()!.Depth = CardDepth;
        Appear(card);
        CardSign!.SetActive(true);
    }

    public void HideCard()
    {
        Scene.Destroy(card);
        card = null;
        CardSign!.SetActive(false);
    }

    public void Clear()
    {
        HideCard();
        foreach (var picture in SceneObject.GetComponentsInChildren<TextureWidget>(includeInactive: true))
            picture.Texture = null;
    }

    private static void Appear(SceneObject it)
    {
        it.GetComponent<Area>()!.Alpha = 0;
        TweenAlpha.Begin(it, FadeTime, 1).IgnoreTimeScale = true;
    }

    /// <summary>A newcomer takes the free side, else that of the one who was silent for longer.</summary>
    private ScenarioFigure Seat(string name, ScenarioSide? side, ScenarioSpeaker speaker)
    {
        if (Left!.Who == name || Right!.Who == name)
            return Left.Who == name ? Left : Right!;
        var seat = side switch
        {
            ScenarioSide.Left => Left,
            ScenarioSide.Right => Right,
            _ => Left.Who == null || Right.Who != null && Left.LastSpoken <= Right.LastSpoken ? Left : Right,
        };
        seat.Enter(name, speaker);
        return seat;
    }
}
