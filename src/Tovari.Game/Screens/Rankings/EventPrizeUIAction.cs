using Tovari.Engine;

namespace Tovari;

/// <summary>Shows the prizes of an event, in one of several tabs.</summary>
public abstract class EventPrizeUIAction<TView, TPlayer, TTab>(TPlayer eventPlayer, TTab selectTab) : GUISharedViewAction<TView>
    where TView : EventPrizeUIView<TPlayer, TTab>, new()
{
    protected override void OnPerform(SceneObject? sender)
    {
        View.Create();
        View.Initialize(eventPlayer, selectTab);
    }
}

public abstract class EventPrizeUIView<TPlayer, TTab> : PrizeUIView
{
    /// <param name="header">The template of the tabs.</param>
    protected EventPrizeUIView(string header)
    {
        TemplatePathList.Add(header);
        TemplatePathList.Add(GUITemplatePaths.SCORE_EVENT_PRIZE);
    }

    protected override bool IsEnableWindowTitle => false;

    public abstract void Initialize(TPlayer eventPlayer, TTab tab);
}

/// <summary>The first tab of an event's prizes: a web page that explains how to win them.</summary>
public abstract class EventPrizeInfoUIAction<TView> : GUISharedViewAction<TView> where TView : EventPrizeInfoUIView, new()
{
    protected EventPrizeInfoUIAction(URLType page, int eventId) => View.SetTitleAndURL(page, eventId);
}

public abstract class EventPrizeInfoUIView : GUIWebView
{
    protected override bool IsChangeCloseToHome => true;
}
