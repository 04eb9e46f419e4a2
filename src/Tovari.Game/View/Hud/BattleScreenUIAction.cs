using Tovari.Engine;

namespace Tovari;

/// <summary>The display of one battle, from the first look at the base to the result.</summary>
public partial class BattleScreenUIAction : GUISharedViewAction<BattleScreenUIView>
{
    public BattleScreenUIAction(bool isRevenge)
    {
    }

    protected override void OnPerform(SceneObject? sender) => View.Create();
}

public partial class BattleScreenUIView : GUIFixedSubView
{
    public BattleScreenUIView() => TemplatePathList.Add("UI/Prefabs/Statics/MainScene/Panels/Battle/BattleMain");
}
