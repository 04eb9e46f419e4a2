using System.Collections;
using Tovari.Engine;

namespace Tovari;

/// <summary>Shows pages to read while the game loads, animates changes between them, and updates the loading bar.</summary>
public class SummaryComponent : UpdatableMonoBehaviour
{
    // Times in the animation of a page change, as shares of its duration.
    private const float OldPictureFadeShare = 0.25f;
    private const float TextChangeShare = 0.5f;
    private const float NewPictureDelayShare = 0.75f;

    /// <summary>Height for which the UI was designed, in UI units.</summary>
    private const float ScreenHeight = 720;
    private const string PictureFolder = "LocalData/UI/Textures/Summary/";

    [TemplateField] private ProgressBar gauge;
    [TemplateField] private Label loadingLabel;

    /// <summary>Two pictures that alternate: one shows the current page, the other is used for the next one.</summary>
    [TemplateField] public TextureWidget[] characterImage = [];

    /// <summary>The crest next to the text.</summary>
    [TemplateField] private TextureWidget nameImage;
    [TemplateField] private Label headingLabel;
    [TemplateField] private Label mainTextLabel;
    [TemplateField] private VKUIElementComponentNGUI touchTarget;
    [TemplateField] private float SlideSeconds = 1.5f;

    /// <summary>Distance from the left edge of the pictures' area to the left edge of the visible picture.</summary>
    [TemplateField] private float ImageOffset = -350;
    [TemplateField] private float ImageWidth = 2048;

    /// <summary>If this is more than <see cref="ScreenHeight"/>, the pictures extend below their area by the difference.</summary>
    [TemplateField] private float ImageHeight = 885;

    private SummaryUIAction? summaryUIAction;

    /// <summary>Whether the content is still being loaded.</summary>
    private bool downloading = true;
    private int currentCharacterImage;
    private bool isForward = true;

    /// <summary>Whether a page is being turned. Also true in the screen's first frame.</summary>
    public bool IsDuringSlide { get; private set; } = true;

    private TextureWidget Current => characterImage[currentCharacterImage];

    private TextureWidget Other => characterImage[1 - currentCharacterImage];

    public override void FastUpdate()
    {
        if (!downloading)
            return;
        // Without a server, the text must not mention a connection.
        var isOnline = GameEnvironment.GetGameLogicComponent()?.UseNetwork() == true;
        if (GameEnvironment.GetDLCComponent() is not { IsStarted: true })
        {
            loadingLabel!.Text = isOnline ? "接続中..." : "準備中...";
            return;
        }
        var progress = LoadingProgressHelper.GetProgressWithDLC(null, includingField: false, out _);
        gauge.Value = progress;
        loadingLabel.Text = $"{(isOnline ? "ダウンロード中" : "準備中")}...{(int)(progress * 100)}%";
        downloading = progress < 1;
    }

    /// <summary>Shows the pictures of the action's current page. The player can turn the page after this frame.</summary>
    public void SetUIAction(SummaryUIAction action)
    {
        summaryUIAction = action;
        gauge.Value = 0;
        SetPicture(Current, action.CurrentSlide.Image);
        SetPicture(nameImage, action.CurrentSlide.NameImage);
        touchTarget.FlickEvent += (_, direction) => OnSlide(direction);
        DelayLoadComponent.GetOrAddComponent(SceneObject).Perform("", () => IsDuringSlide = false);
    }

    public void ChangeSlide(Summary newSlide, bool forward)
    {
        (IsDuringSlide, isForward) = (true, forward);
        StartCoroutine(AnimatePageChange(newSlide));
    }

    /// <summary>Makes the new picture the current one.</summary>
    public void EndSlide()
    {
        currentCharacterImage = 1 - currentCharacterImage;
        SetAlpha(Current, 1);
        IsDuringSlide = false;
    }

    /// <param name="value">Position of the old picture's left edge. The new picture is placed next to the old one.</param>
    public void UpdateAnchorsForSlide(float value)
    {
        if (!IsDuringSlide)
            return;
        SetEdges(Current, value);
        SetEdges(Other, isForward ? value + ImageWidth : value - ImageWidth);
    }

    /// <summary>Sets the opacity of the crest and the texts.</summary>
    public void FadeInOutSlide(float value)
    {
        SetAlpha(nameImage, value);
        SetAlpha(headingLabel, value);
        SetAlpha(mainTextLabel, value);
    }

    /// <param name="value">Opacity of the old picture, from 0 to 1.</param>
    public void UpdateOldCharacterTransparencyForSlide(float value)
    {
        if (IsDuringSlide)
            SetAlpha(Current, value);
    }

    /// <param name="value">Opacity of the new picture, from 0 to 1.</param>
    public void UpdateNewCharacterTransparencyForSlide(float value)
    {
        if (IsDuringSlide)
            SetAlpha(Other, value);
    }

    protected override void OnDestroy()
    {
        foreach (var widget in characterImage.Append(nameImage))
        {
            if (widget.Texture is { } texture)
                Resources2.Release(texture);
        }
        base.OnDestroy();
    }

    private static void SetPicture(TextureWidget widget, string name)
    {
        var previous = widget.Texture;
        widget.Texture = Resources2.Load<Texture>(PictureFolder + name, allowNull: false);
        if (previous != null)
            Resources2.Release(previous);
    }

    private static void SetAlpha(Widget widget, float alpha) => widget.Color = widget.Color.WithAlpha(alpha);

    private void OnSlide(FlickDirection direction)
    {
        if (direction is FlickDirection.LEFT or FlickDirection.RIGHT)
            summaryUIAction!.ChangeSlide(direction == FlickDirection.LEFT);
    }

    private IEnumerator AnimatePageChange(Summary slide)
    {
        SetPicture(Other, slide.Image);
        SetAlpha(Other, 0);
        UpdateAnchorsForSlide(ImageOffset);
        var end = isForward ? ImageOffset - ImageWidth : ImageOffset + ImageWidth;
        var animation = ValueTween.Start(this, ImageOffset, end, SlideSeconds, UpdateAnchorsForSlide, EndSlide, Ease.SineIn);
        ValueTween.Start(this, 1, 0, SlideSeconds * OldPictureFadeShare, UpdateOldCharacterTransparencyForSlide, ease: Ease.SineIn);
        ValueTween.Start(this, 1, 0, SlideSeconds * TextChangeShare, FadeInOutSlide, ease: Ease.SineIn);
        while (animation.Elapsed < SlideSeconds * TextChangeShare)
            yield return null;
        SetPicture(nameImage, slide.NameImage);
        (headingLabel.Text, mainTextLabel.Text) = (slide.Heading, slide.Text);
        FadeInOutSlide(1);
        while (animation.Elapsed < SlideSeconds * NewPictureDelayShare)
            yield return null;
        UpdateNewCharacterTransparencyForSlide(1);
    }

    private void SetEdges(TextureWidget picture, float left)
    {
        var anchors = picture.SceneObject.GetOrAddComponent<EdgeAnchors>();
        anchors.Timing = AnchorTiming.EveryFrame;
        (anchors.Left, anchors.Right) = (new AnchoredEdge(left, 0), new AnchoredEdge(left + ImageWidth, 0));
        (anchors.Bottom, anchors.Top) = (new AnchoredEdge(-Math.Max(ImageHeight - ScreenHeight, 0), 0), new AnchoredEdge(0, 1));
    }
}
