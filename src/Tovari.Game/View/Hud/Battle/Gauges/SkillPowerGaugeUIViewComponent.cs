/*
 * Declares a component whose single method throws NotImplementedException when called.
 */
using Tovari.Engine;

namespace Tovari;

public class SkillPowerGaugeUIViewComponent : Component
{
    public SceneObject GetFirstEmptyGauge() => throw new NotImplementedException();
}
