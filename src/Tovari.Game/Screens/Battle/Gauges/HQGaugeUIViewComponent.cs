/*
 * Listens to the damage and healing of an HQ that is already placed, or waits for its placement
 * first. Each change sets the bar from the current hit points and starts a new fade-out. Disabling
 * leaves the subscriptions in place; they end at the next enabling or on destruction.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Shows the hit points of the attacker's headquarters for a moment after each change.</summary>
public class HQGaugeUIViewComponent : Component
{
    private const float HIDE_DURATION = 1;

    [TemplateField] private ProgressBar? slider;

    private Field? cachedField;
    private HQ? cachedHQ;

    protected override void OnEnable()
    {
        // Drops the handlers of an earlier enabling, which would otherwise be registered twice.
        Clear();
        if (GameEnvironment.GetFieldComponent() is not { } view || !slider.Exists())
            return;
        cachedField = view.Field;
        slider.Value = 1;
        Alpha = 0;
        if (cachedField.IsHQPurchased(false) && cachedField.HQ is { } placed)
            OnPutHQ(placed);
        else
            cachedField.InitializeHQObservers += OnPutHQ;
    }

    protected override void OnDestroy() => Clear();

    private float Alpha
    {
        set
        {
            if (SceneObject.GetComponent<Widget>() is { } widget)
                widget.Alpha = value;
        }
    }

    private void OnPutHQ(MapElement element)
    {
        // Has no effect when OnEnable calls this directly, since nothing was subscribed then.
        cachedField!.InitializeHQObservers -= OnPutHQ;
        cachedHQ = (HQ)element;
        cachedHQ.DamagedObservers += OnHpChanged;
        cachedHQ.HealedObservers += OnHeal;
    }

    private void OnHeal(int amount, bool isBeforeCutin) => OnHpChanged(amount);

    /// <summary>
    /// Ignores the amount and reads the HQ itself, so damage and healing can share this method.
    /// </summary>
    private void OnHpChanged(int amount)
    {
        Alpha = 1;
        // The cast keeps the fraction: 150 of 600 gives 0.25, not 0.
        slider!.Value = cachedHQ!.MaxHp == 0 ? 0 : Math.Clamp((float)cachedHQ.Hp / cachedHQ.MaxHp, 0, 1);
        // The last argument is the delay before the fade-out.
        TweenAlpha.Begin(SceneObject, HIDE_DURATION, 0, HIDE_DURATION);
    }

    private void Clear()
    {
        if (cachedHQ != null)
        {
            cachedHQ.DamagedObservers -= OnHpChanged;
            cachedHQ.HealedObservers -= OnHeal;
        }
        if (cachedField != null)
            cachedField.InitializeHQObservers -= OnPutHQ;
        (cachedField, cachedHQ) = (null, null);
    }
}
