using Tovari.Engine;

namespace Tovari;

/// <summary>Shows the skills that work on a building or unit.</summary>
public partial class SkillEffectComponent : Component
{
    public void Initialize(FieldElement fieldElement)
    {
    }

    public void AddSkillEffect(SkillEffectParamaters parameters)
    {
    }

    public void RemoveSkillEffect(SkillEffectParamaters parameters)
    {
    }
}
