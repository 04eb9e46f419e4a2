using System.Collections;
using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>One of the pictures that fly from a building to where the home screen counts its resource.</summary>
public class CollectedPictureComponent : Component
{
    private const string TemplatePath = GUITemplatePaths.PATH + "/Panels/Build/CollectedPicture";
    private const int Least = 3;
    private const int Most = 9;
    private const float Spread = 46;
    private const float SpreadSeconds = 0.3f;
    private const float FlightSeconds = 0.45f;

    /// <summary>Seconds between two of them.</summary>
    private const float Gap = 0.045f;

    /// <summary>Turns from one to the next so that they never lie on a line.</summary>
    private const float Turn = 2.4f;

    /// <param name="share">How much of a full building it was: more pictures fly for more.</param>
    public static void Fly(Vector3 from, ResourceType type, float share)
    {
        if (GUIViewNGUI.UITargetObject?.GetComponentsInChildren<ResourceAmountComponent>().Find(shown => shown.type == type) is not { } purse
            || purse.SceneObject.GetComponentInParent<Panel>()?.SceneObject is not { } screen)
            return;
        var start = GameEnvironment.GetNGUICamera()!.ScreenToWorld(GameEnvironment.GetMainCamera()!.WorldToScreen(from));
        var template = Resources2.LoadPrefab(TemplatePath, allowNull: false)!;
        for (var i = 0; i < Least + (int)((Most - Least) * Math.Clamp(share, 0, 1)); i++)
        {
            var picture = Scene.Instantiate(template, screen.Transform);
            picture.SetLayerRecursively(VKLayers.NGUI_LAYER);
            picture.GetComponent<SpriteWidget>()!.SpriteName = ProducerLook.Of(type).Picture;
            picture.Transform.LocalPosition = screen.Transform.InverseTransformPoint(start) with { Z = 0 };
            picture.GetComponent<CollectedPictureComponent>()!.Start(i, purse.Transform);
        }
    }

    private void Start(int number, Transform purse)
    {
        StartCoroutine(Run());

        IEnumerator Run()
        {
            var (sin, cos) = MathF.SinCos(number * Turn);
            var aside = new Vector3(cos, sin * 0.7f, 0) * Spread * (0.5f + number % 3 * 0.25f);
            TweenPosition.Begin(SceneObject, SpreadSeconds, Transform.LocalPosition + aside).Ease = Ease.CubicOut;
            yield return new WaitSeconds(SpreadSeconds + number * Gap);
            var target = Transform.Parent!.InverseTransformPoint(purse.Position) with { Z = 0 };
            TweenPosition.Begin(SceneObject, FlightSeconds, target).Ease = Ease.CubicIn;
            yield return new WaitSeconds(FlightSeconds);
            Scene.Destroy(SceneObject);
        }
    }
}
