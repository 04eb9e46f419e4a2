namespace Tovari;

/// <summary>Tells views which effect of a skill to show on an element, and how.</summary>
public partial class SkillEffectParamaters;
