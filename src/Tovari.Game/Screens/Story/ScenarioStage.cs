using Tovari.Engine;

namespace Tovari;

/// <summary>Shows the place of a scene and up to two characters. Speakers with a picture enter automatically.</summary>
public class ScenarioStage : Component
{
    private const float FadeTime = 0.4f;

    /// <summary>Depth of full-screen pictures: in front of the characters and behind the buttons.</summary>
    private const int PictureDepth = 20;

    /// <summary>Suffix for the name of the picture with a place's lights, which is drawn over the place at night.</summary>
    private const string LightsSuffix = "Lights";

    private SceneObject? picture;

    public TextureWidget? Place { get; set; }

    /// <summary>The previous place, over which the new one fades in.</summary>
    public TextureWidget? FormerPlace { get; set; }

    /// <summary>The place's lights, which are drawn over its picture at night.</summary>
    public TextureWidget? Lights { get; set; }

    /// <summary>An object that is visible while a full-screen picture is shown.</summary>
    public SceneObject? PictureSign { get; set; }

    /// <summary>Tint of the place's picture in the evening.</summary>
    public Color EveningPlace { get; set; } = Color.Neutral;

    /// <summary>Tint of the characters in the evening.</summary>
    public Color EveningPeople { get; set; } = Color.Neutral;

    /// <summary>Tint of the place's picture at night.</summary>
    public Color NightPlace { get; set; } = Color.Neutral;

    /// <summary>Tint of the characters at night.</summary>
    public Color NightPeople { get; set; } = Color.Neutral;

    public ScenarioFigure? Left { get; set; }

    public ScenarioFigure? Right { get; set; }

    private ScenarioFigure[] Figures => [Left!, Right!];

    public static string GetPlacePath(string name) => "Stories/Places/" + name;

    public static string GetPicturePath(string name) => "UI/Prefabs/Stories/" + name;

    /// <summary>Shows a place. All characters leave.</summary>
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
        Lights!.Texture = place.Light == ScenarioLight.Night ? Resources2.Load<Texture>(GetPlacePath(place.Name + LightsSuffix), allowNull: true) : null;
        FadeIn(Place.SceneObject);
        foreach (var figure in Figures)
        {
            figure.Light = light;
            figure.HideCharacter();
        }
    }

    /// <param name="speaker">Null if nobody speaks, or for an unknown speaker.</param>
    public void ShowSpeaker(ScenarioPage page, ScenarioSpeaker? speaker)
    {
        var speakerFigure = speaker is { PicturePath.Length: > 0 } ? GetOrShowFigure(page.Speaker, null, speaker) : null;
        speakerFigure?.ShowSpeaking(page.Mood, speaker!);
        foreach (var figure in Figures)
        {
            // If the speaker has no picture, both characters listen.
            if (figure != speakerFigure)
                figure.ShowListening();
        }
    }

    public void ShowCharacter(string name, ScenarioSide? side, ScenarioSpeaker? speaker)
    {
        if (speaker is { PicturePath.Length: > 0 })
            GetOrShowFigure(name, side, speaker);
    }

    /// <param name="name">Name of the character who leaves, or empty for all characters.</param>
    public void HideCharacters(string name)
    {
        foreach (var figure in Figures)
        {
            if (name.Length == 0 || figure.CharacterName == name)
                figure.HideCharacter();
        }
    }

    public void ShowPicture(string name)
    {
        HidePicture();
        picture = Scene.Instantiate(Resources2.LoadPrefab(GetPicturePath(name), allowNull: false)!, Transform);
        picture.SetLayerRecursively(SceneObject.Layer);
        picture.GetComponent<Panel>()!.Depth = PictureDepth;
        FadeIn(picture);
        PictureSign!.SetActive(true);
    }

    public void HidePicture()
    {
        Scene.Destroy(picture);
        picture = null;
        PictureSign!.SetActive(false);
    }

    public void Clear()
    {
        HidePicture();
        foreach (var picture in SceneObject.GetComponentsInChildren<TextureWidget>(includeInactive: true))
            picture.Texture = null;
    }

    private static void FadeIn(SceneObject target)
    {
        target.GetComponent<Area>()!.Alpha = 0;
        TweenAlpha.Begin(target, FadeTime, 1).IgnoreTimeScale = true;
    }

    /// <summary>
    /// Returns the character's figure. A new character takes the specified side. If no side is specified, he takes a free one, or replaces the
    /// character who has been silent for longer.
    /// </summary>
    private ScenarioFigure GetOrShowFigure(string name, ScenarioSide? side, ScenarioSpeaker speaker)
    {
        if (Left!.CharacterName == name || Right!.CharacterName == name)
            return Left.CharacterName == name ? Left : Right!;
        var figure = side switch
        {
            ScenarioSide.Left => Left,
            ScenarioSide.Right => Right,
            _ => Left.CharacterName == null || Right.CharacterName != null && Left.LastSpokenTime <= Right.LastSpokenTime ? Left : Right,
        };
        figure.ShowCharacter(name, speaker);
        return figure;
    }
}
