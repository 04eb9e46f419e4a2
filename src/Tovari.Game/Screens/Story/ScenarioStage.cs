using Tovari.Engine;

namespace Tovari;

/// <summary>Shows the place of a scene and up to two characters. A character who speaks enters automatically.</summary>
public class ScenarioStage : Component
{
    private const float FadeTime = 0.4f;

    /// <summary>In front of the people and behind the buttons.</summary>
    private const int CardDepth = 20;

    /// <summary>Suffix for the name of the picture with a place's lights, which is drawn over the place at night.</summary>
    private const string LightsEnding = "Lights";

    private SceneObject? card;

    public TextureWidget? Place { get; set; }

    /// <summary>The previous place, while the new one fades in.</summary>
    public TextureWidget? FormerPlace { get; set; }

    public TextureWidget? Lights { get; set; }

    /// <summary>An object that is visible while a card waits for a tap. The text window, which has a similar sign, is hidden then.</summary>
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

    /// <param name="speaker">Null for an unknown speaker.</param>
    public void Speak(ScenarioPage page, ScenarioSpeaker? speaker)
    {
        var own = speaker is { Picture.Length: > 0 } ? Seat(page.Speaker, null, speaker) : null;
        own?.Say(page.Mood, speaker!);
        foreach (var figure in Figures)
        {
            // If the speaker has no picture, both characters listen.
            if (figure != own)
                figure.Listen();
        }
    }

    public void Enter(string name, ScenarioSide? side, ScenarioSpeaker? speaker)
    {
        if (speaker is { Picture.Length: > 0 })
            Seat(name, side, speaker);
    }

    /// <param name="name">Name of the character who leaves, or empty for all characters.</param>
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

    /// <summary>Returns the character's figure. A new character takes the free side, or replaces the one who has been silent for longer.</summary>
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
