/*
 * Shows pages over a loading bar. FastUpdate copies the overall progress to the bar and its label.
 * A horizontal flick only raises Flicked and leaves the choice of page to the subscriber; Show
 * then sets a page at once, while ChangeSlide runs the coroutine Turn, which swaps the roles of
 * the two picture widgets. IsDuringSlide covers both the start and each turn.
 */
using System.Collections;
using Tovari.Engine;

namespace Tovari;

/// <summary>Turns the pages over the loading bar, which shows what is really done.</summary>
public class SummaryComponent : UpdatableMonoBehaviour
{
    /// <summary>
    /// Shares of SlideSeconds: with 1.5 s, the old picture has faded out after 0.375 s, the texts
    /// change at 0.75 s and the new picture appears at 1.125 s.
    /// </summary>
    private const float OldPictureGoes = 0.25f;
    private const float TextChanges = 0.5f;
    private const float NewPictureComes = 0.75f;
    private const string PictureFolder = "LocalData/UI/Textures/Summary/";

    public ProgressBar? gauge;
    public Label? loadingLabel;

    /// <summary>Two, of which one shows.</summary>
    public TextureWidget[] characterImage = [];

    public TextureWidget? nameImage;
    public Label? headingLabel;
    public Label? mainTextLabel;
    public VKUIElementComponentNGUI? touchTarget;
    public float SlideSeconds = 1.5f;

    private int current;
    private string work = "";
    private bool downloading = true;

    /// <summary>The player wants the next page, or else the one before.</summary>
    public event Action<bool>? Flicked;

    /// <summary>Also true until the whole screen is there.</summary>
    public bool IsDuringSlide { get; private set; } = true;

    public override void FastUpdate()
    {
        if (!downloading)
            return;
        var progress = LoadingProgressHelper.GetProgressWithDLC(null, includingField: false, out _);
        gauge!.Value = progress;
        // The cast cuts off decimals, so 0.999 shows as 99% and 100% appears only when progress
        // reaches 1, after which updates stop.
        loadingLabel!.Text = $"{work}...{(int)(progress * 100)}%";
        downloading = progress < 1;
    }

    public void Show(Summary slide)
    {
        SetPicture(characterImage[current], slide.Image);
        SetTexts(slide);
    }

    /// <summary>
    /// Call this only while IsDuringSlide is false, because a second turn would swap and move the
    /// same two widgets as the running one.
    /// </summary>
    public void ChangeSlide(Summary slide, bool forward) => StartCoroutine(Turn(slide, forward));

    protected override void OnStart()
    {
        base.OnStart();
        work = GameEnvironment.GetVokSettings().EnableDLC ? "ダウンロード中" : "ロード中";
        touchTarget!.FlickEvent += (_, direction) =>
        {
            if (direction is FlickDirection.LEFT or FlickDirection.RIGHT)
                Flicked?.Invoke(direction == FlickDirection.LEFT);
        };
        DelayLoadComponent.GetOrAddComponent(SceneObject).Perform("", () => IsDuringSlide = false);
    }

    protected override void OnDestroy()
    {
        // SetPicture has already released the textures it replaced, so only the last one of each
        // widget is left.
        foreach (var widget in characterImage.Append(nameImage!))
        {
            if (widget.Texture is { } last)
                Resources2.Release(last);
        }
        base.OnDestroy();
    }

    private static void SetPicture(TextureWidget widget, string name)
    {
        var former = widget.Texture;
        // The new texture is assigned before the former one is released, so the widget never shows
        // a released texture.
        widget.Texture = Resources2.Load<Texture>(PictureFolder + name, allowNull: false);
        if (former != null)
            Resources2.Release(former);
    }

    private IEnumerator Turn(Summary slide, bool forward)
    {
        IsDuringSlide = true;
        var (old, next) = (characterImage[current], characterImage[1 - current]);
        current = 1 - current;
        // With a width of 800, a forward turn moves the old picture from 0 to -800 and the next
        // one from 800 to 0; backward, the signs are reversed.
        var way = forward ? -old.Width : old.Width;
        SetPicture(next, slide.Image);
        // The next picture slides in unseen until NewPictureComes.
        next.Color = next.Color.WithAlpha(0);
        var turn = ValueTween.Start(this, 0, way, SlideSeconds, x => SetPlaces(old, next, x, x - way), ease: Ease.SineIn);
        ValueTween.Start(this, 1, 0, SlideSeconds * OldPictureGoes, alpha => old.Color = old.Color.WithAlpha(alpha), ease: Ease.SineIn);
        ValueTween.Start(this, 1, 0, SlideSeconds * TextChanges, FadeTexts, ease: Ease.SineIn);
        while (turn.Elapsed < SlideSeconds * TextChanges)
            yield return null;
        // The texts are replaced while they are faded out, so the change itself isn't visible.
        SetTexts(slide);
        FadeTexts(1);
        while (turn.Elapsed < SlideSeconds * NewPictureComes)
            yield return null;
        next.Color = next.Color.WithAlpha(1);
        while (turn.IsRunning)
            yield return null;
        IsDuringSlide = false;
    }

    private static void SetPlaces(Widget old, Widget next, float oldX, float nextX)
    {
        old.Transform.LocalPosition = old.Transform.LocalPosition with { X = oldX };
        next.Transform.LocalPosition = next.Transform.LocalPosition with { X = nextX };
    }

    private void SetTexts(Summary slide)
    {
        SetPicture(nameImage!, slide.NameImage);
        (headingLabel!.Text, mainTextLabel!.Text) = (slide.Heading, slide.Text);
    }

    private void FadeTexts(float alpha)
    {
        foreach (var widget in (Widget[])[nameImage!, headingLabel!, mainTextLabel!])
            widget.Color = widget.Color.WithAlpha(alpha);
    }
}
