using Tovari.Engine;

namespace Tovari;

/// <summary>Base class for the views of map elements and units. The element refers to its view by <see cref="FieldElement.Component"/>.</summary>
public abstract class FieldElementComponent : UpdatableMonoBehaviour, IFieldComponent
{
    /// <summary>Null after the view was destroyed.</summary>
    public FieldComponent? FieldComponent { get; set; }

    public SkillEffectComponent? SkillEffectComponent { get; set; }

    /// <summary>The event registrations of the view's effects, stored so that they can be removed together.</summary>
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
