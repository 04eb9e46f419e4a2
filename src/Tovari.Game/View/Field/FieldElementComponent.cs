using Tovari.Engine;

namespace Tovari;

/// <summary>What the views of buildings and people have in common: the element that they show, which knows its view as well.</summary>
public abstract class FieldElementComponent : UpdatableMonoBehaviour, IFieldComponent
{
    /// <summary>Null once the view goes.</summary>
    public FieldComponent? FieldComponent { get; set; }

    public SkillEffectComponent? SkillEffectComponent { get; set; }

    /// <summary>Kept for the effects that were made for this view.</summary>
    public EffectActionState? effectState { get; set; }

    public Transform TransCache => Transform;

    public abstract FieldElement? FieldElement { get; set; }

    public virtual void Initialize(FieldComponent fieldComponent, FieldElement fieldElement)
    {
        FieldComponent = fieldComponent;
        FieldElement = fieldElement;
        SkillEffectComponent = SceneObject.GetOrAddComponent<SkillEffectComponent>();
        SkillEffectComponent.Initialize(fieldElement);
        fieldElement.AddSkillEffectObservers += SkillEffectComponent.AddSkillEffect;
        fieldElement.RemoveSkillEffectObservers += SkillEffectComponent.RemoveSkillEffect;
        fieldElement.Component = this;
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        if (FieldElement is { } element && SkillEffectComponent is { } effects)
        {
            element.AddSkillEffectObservers -= effects.AddSkillEffect;
            element.RemoveSkillEffectObservers -= effects.RemoveSkillEffect;
            if (element.Component == this)
                element.Component = null;
        }
        SkillEffectComponent = null;
    }
}
