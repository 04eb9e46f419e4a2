using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>A row of dots, one for each page.</summary>
public class BubbleScrollBarComponent : Component
{
    private readonly List<SceneObject> bubbles = [];

    /// <summary>Width and height of a dot; 0 to use the size in its template.</summary>
    [TemplateField] private int bubbleSize;

    /// <param name="isRegularInterval">Whether to place the dots close together instead of spreading them over the whole widget.</param>
    public void UpdateBubbleSprites(int maxCount, int currentPage, bool isRegularInterval)
    {
        SetCount(maxCount);
        if (maxCount == 0)
            return;
        var totalWidth = isRegularInterval
            ? (int)((maxCount - 1) * GetSprite(bubbles[0]).Width * 1.5f)
            : (int)(SceneObject.GetComponent<Widget>()?.Width ?? 0);
        for (var i = 0; i < maxCount; i++)
        {
            GetSprite(bubbles[i]).SpriteName = i == currentPage ? "paging_dot_active" : "paging_dot";
            // A single dot is centred.
            var x = maxCount == 1 ? 0 : totalWidth * (i / (maxCount - 1f)) - totalWidth / 2;
            (bubbles[i].Transform.LocalPosition, bubbles[i].Transform.LocalScale) = (new Vector3(x, 0, 0), Vector3.One);
        }
    }

    private static SpriteWidget GetSprite(SceneObject bubble) => bubble.GetComponent<SpriteWidget>()!;

    private void SetCount(int count)
    {
        while (bubbles.Count > count)
        {
            Scene.Destroy(bubbles[^1]);
            bubbles.RemoveAt(bubbles.Count - 1);
        }
        while (bubbles.Count < count)
        {
            var bubble = SafeUIUtils.InstantiateWithAspectRatio(GUITemplatePaths.BUBBLE_ITEM, Transform);
            bubble.SetLayerRecursively(SceneObject.Layer);
            if (bubbleSize > 0)
                GetSprite(bubble).Size = new Vector2(bubbleSize);
            bubbles.Add(bubble);
        }
    }
}
