using System.Collections;
using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Shows the team's skill power in gauges of 100 points each. The fill starts to change immediately, but a gauge is marked as full only when the
/// energy ball that brought the power has arrived.
/// </summary>
public class SkillPowerGaugeUIViewComponent : Component, IPowerBallTarget
{
    /// <summary>Delay before new skill power can mark a gauge as full. The energy ball has arrived by then.</summary>
    private const float FlightSeconds = 1.35f;
    private const float GaugesFilledPerSecond = 5;

    /// <summary>
    /// Duration of the light on the gauges after a gain. It fades out in the last second, because the remaining seconds are also its opacity.
    /// </summary>
    private const float LightEffectSeconds = 1.3f;

    private static readonly WaitSeconds flashGaugeSecondWait = new(0.1f);

    /// <summary>Number of full gauges.</summary>
    [TemplateField] private Label? label;
    [TemplateField] private Label? maxLabel;
    [TemplateField] private SkillPowerSliderUIViewComponent[] sliders = [];

    private readonly PriorityQueue<float, int> diffQueue = new(16);
    private BattlePlayer? cacheBattlePlayer;
    private int sliderIndexMax;

    /// <summary>Skill power without the gains whose energy ball is still flying. Determines which gauges are marked as full.</summary>
    private int curRealPower;
    private float lightEffectAlpha;
    private float realFillLevel;
    private float displayFillLevel;
    private bool playedMaxPowerSE;

    /// <summary>Returns the gauge to which the next energy ball flies.</summary>
    public SceneObject GetFirstEmptyGauge()
        => (sliders.Take(sliderIndexMax + 1).FirstOrDefault(static gauge => !gauge.IsActiveMaxSprite) ?? sliders[sliderIndexMax]).SceneObject;

    public void OnValueChangeImmediate() => OnValueChange(0);

    protected override void OnEnable()
    {
        if (GameEnvironment.GetFieldComponent()?.Field.BattlePlayer is not { } battlePlayer)
            return;
        cacheBattlePlayer = battlePlayer;
        curRealPower = battlePlayer.SkillPower;
        // Not exactly 0, because the gauges are updated only if the displayed fill differs from the real one.
        (lightEffectAlpha, realFillLevel, displayFillLevel) = (0, 0, 0.0000001f);
        SetText(label, battlePlayer.SkillPower / BattlePlayer.SKILL_POWER_VALUE);
        var count = battlePlayer.MaxSkillPower / BattlePlayer.SKILL_POWER_VALUE;
        SetText(maxLabel, count);
        sliderIndexMax = Math.Min(count, sliders.Length) - 1;
        for (var i = 0; i < sliders.Length; i++)
            sliders[i].SceneObject.SetActive(i <= sliderIndexMax);
        OnValueChange(0);
        battlePlayer.ChangeSkillPowerObservers += OnValueChange;
        StartCoroutine(AnimateGauges());
    }

    protected override void OnDisable()
    {
        if (cacheBattlePlayer != null)
            cacheBattlePlayer.ChangeSkillPowerObservers -= OnValueChange;
        cacheBattlePlayer = null;
        diffQueue.Clear();
    }

    private static void SetText(Label? label, int number)
    {
        if (label.Exists())
            label.Text = number.ToString();
    }

    private void OnValueChange(int diff)
    {
        realFillLevel = (float)cacheBattlePlayer!.SkillPower / BattlePlayer.SKILL_POWER_VALUE;
        if (diff >= 1)
        {
            diffQueue.Enqueue((float)Time.Now + FlightSeconds, diff);
            lightEffectAlpha = LightEffectSeconds;
            return;
        }
        var update = UpdateFullSprites(false, diff);
        while (update.MoveNext())
        {
        }
    }

    private IEnumerator AnimateGauges()
    {
        while (true)
        {
            if (lightEffectAlpha > 0)
            {
                lightEffectAlpha -= Time.Delta;
                if (lightEffectAlpha < 0.001f)
                    lightEffectAlpha = 0;
                for (var i = 0; i <= sliderIndexMax; i++)
                    sliders[i].SetLightSlider(lightEffectAlpha);
            }
            if (displayFillLevel != realFillLevel)
            {
                var step = GaugesFilledPerSecond * Time.Delta;
                displayFillLevel += Math.Clamp(realFillLevel - displayFillLevel, -step, step);
                for (var i = 0; i <= sliderIndexMax; i++)
                    sliders[i].Value = Math.Clamp(displayFillLevel - i, 0, 1);
            }
            if (!diffQueue.IsEmpty && diffQueue.Peek().Key <= Time.Now)
                yield return UpdateFullSprites(true, diffQueue.DequeueValue());
            else
                yield return null;
        }
    }

    /// <summary>
    /// Updates which gauges are marked as full, one after the other. The power may change while the method waits between two of them.
    /// </summary>
    private IEnumerator UpdateFullSprites(bool needWait, int powerDiff)
    {
        var final = curRealPower + powerDiff;
        var (start, power) = (curRealPower, final);
        var (full, counted) = (0, 0);
        for (var i = 0; i <= sliderIndexMax; i++)
        {
            var wasFull = sliders[i].IsActiveMaxSprite;
            var isFull = power >= BattlePlayer.SKILL_POWER_VALUE;
            counted += Math.Clamp(power, 0, BattlePlayer.SKILL_POWER_VALUE);
            if (needWait && i > 0 && isFull && !wasFull)
            {
                curRealPower = counted;
                var shown = counted - start;
                yield return flashGaugeSecondWait;
                if (curRealPower > counted)
                {
                    power += curRealPower - counted;
                    final += curRealPower - counted;
                }
                else if (curRealPower < counted)
                {
                    curRealPower -= shown;
                    final = power = curRealPower + powerDiff;
                    (start, full, counted) = (curRealPower, 0, 0);
                    i = -1;
                    continue;
                }
            }
            if (isFull)
                full++;
            if (isFull != wasFull)
            {
                sliders[i].SetMaxSprite(isFull);
                SetText(label, full);
            }
            power = Math.Max(power - BattlePlayer.SKILL_POWER_VALUE, 0);
        }
        var max = cacheBattlePlayer!.MaxSkillPower;
        curRealPower = Math.Min(final, max);
        if (curRealPower >= max && !playedMaxPowerSE)
            SoundManager.PlayCommonSE(SEClips.SkillGaugeMax);
        playedMaxPowerSE = curRealPower >= max;
    }
}
