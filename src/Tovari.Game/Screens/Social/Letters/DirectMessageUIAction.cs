using Tovari.Engine;

namespace Tovari;

/// <summary>Lists the player's letters in pages, newest first.</summary>
public class DirectMessageUIAction : GUISharedViewAction<DirectMessageUIView>
{
    /// <param name="rangeStart">Index in the cache of the oldest letter to show; negative for the page with the newest ones.</param>
    /// <param name="rangeEnd">Index of the newest letter; -1 for 20 letters, with room for another one that arrives later.</param>
    public DirectMessageUIAction(int rangeStart, int rangeEnd)
    {
        if (rangeStart < 0)
            rangeStart = Math.Max(0, DirectMessageCache.Instance.Elements.Count - DirectMessageUIView.ITEMS_PER_PAGE);
        View.SetRange(rangeStart, rangeEnd < rangeStart ? rangeStart + DirectMessageUIView.ITEMS_PER_PAGE : rangeEnd);
    }

    [UIAction(UIActionType.DirectMessageUIAction, AllowedInNewsPages = true)]
    public static GUIController CreateForNewestLetters() => new DirectMessageUIAction(-1, -1);
}

public class DirectMessageUIView : GUIStackableView
{
    public const int ITEMS_PER_PAGE = 20;

    private DirectMessageSelectorSubview? subView;
    private bool canReceiveAny;

    /// <summary>Whether closing this window marks the letters as read. False if it closes because the player opens another page.</summary>
    private bool isEnableUpdateReadTime = true;

    /// <summary>The letters that the button "receive all" still has to process. A copy, because letters may be added or removed meanwhile.</summary>
    private Queue<SupportMessage>? lettersToReceive;

    /// <summary>Whether "receive all" has skipped a letter because the player has no room for its items.</summary>
    private bool receivingFull;

    public DirectMessageUIView()
    {
        WindowTitle = UIStrings.Get("MESSAGE_BOX");
        TemplatePathList.Add(GUITemplatePaths.DIRECT_MESSAGE_MENU);
        Properties.Add(Text("CautionLabel", GetDirectMessagesCommand.SHOW_LIMIT + "件を超えると自動的にメッセージが削除されることがあります。"));
        Properties.Add(Button("ReceiveAllButton", OnClickedReceiveAll, isEnabled: false));
        Properties.Add(Button("ScrollRightButton", OnScrollRight));
        Properties.Add(Button("ScrollLeftButton", OnScrollLeft));
    }

    /// <summary>Index of the page's oldest letter in the cache.</summary>
    public int DisplayRangeStart { get; private set; }

    /// <summary>Index of the page's newest letter. On the newest page it may be higher, to leave room for letters that arrive meanwhile.</summary>
    public int DisplayRangeEnd { get; private set; }

    private static List<DirectMessage> Letters => DirectMessageCache.Instance.Elements;

    private bool IsReceivingAll => lettersToReceive != null;

    internal void SetRange(int start, int end)
    {
        (DisplayRangeStart, DisplayRangeEnd) = (start, end);
        Properties.Add(GetPagesInfo());
    }

    /// <summary>Returns the page number and the number of pages. Page 1 has the newest letters.</summary>
    public GUIViewInfo GetPagesInfo()
    {
        // Counts newer and older pages separately, because letters may arrive or be removed while this page is open.
        var (newer, older) = (CountPages(Letters.Count - 1 - DisplayRangeEnd), CountPages(DisplayRangeStart));
        return Text("PagesLabel", Letters.Count == 0 ? "0/0" : $"{newer + 1}/{newer + 1 + older}");
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        subView = new DirectMessageSelectorSubview(this);
        DirectMessageCache.Instance.AddObservers += OnAddItem;
        DirectMessageCache.Instance.RemoveObservers += OnRemoveItem;
        subView.Create();
        Refresh();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        DirectMessageCache.Instance.AddObservers -= OnAddItem;
        DirectMessageCache.Instance.RemoveObservers -= OnRemoveItem;
        if (isEnableUpdateReadTime)
            DirectMessageCache.Instance.UpdateLastReadTime(null);
    }

    private void OnAddItem(DirectMessage message)
    {
        subView!.OnAddMessage(message);
        Refresh();
    }

    private void OnRemoveItem(DirectMessage message)
    {
        // All newer letters have moved down by one index. The end of the newest page stays, to leave room for letters that arrive.
        var index = Letters.Count(letter => letter.CreateDate < message.CreateDate);
        if (index < DisplayRangeStart)
            DisplayRangeStart--;
        if (index <= DisplayRangeEnd && DisplayRangeEnd < Letters.Count)
            DisplayRangeEnd--;
        subView!.RemoveById(DirectMessageSelectorSubview.GetKey(message));
        Refresh();
    }

    private void Refresh()
    {
        SetCanReceive(!IsReceivingAll && DirectMessageSelectorSubview.CanReceiveAny());
        UpdateProperties([
            GetPagesInfo(),
            Text("EmptyLabel", OnlineFeatures.GetEmptyText("便りは届いていません。"), DisplayRangeStart >= Letters.Count),
        ]);
        SetVisible("ScrollRightButton", DisplayRangeStart > 0);
        SetVisible("ScrollLeftButton", DisplayRangeEnd + 1 < Letters.Count);
    }

    private void SetVisible(string name, bool isVisible) => FastFindInChildrenCache(name)?.SetActive(isVisible);

    private void SetCanReceive(bool isEnabled)
    {
        if (canReceiveAny == isEnabled)
            return;
        canReceiveAny = isEnabled;
        UpdateProperty(new GUIControllerInfo { Name = "ReceiveAllButton", Enabled = isEnabled });
    }

    private static int CountPages(int letterCount) => (Math.Max(0, letterCount) + ITEMS_PER_PAGE - 1) / ITEMS_PER_PAGE;

    /// <summary>Opens the page with older letters.</summary>
    private void OnScrollRight()
    {
        if (DisplayRangeStart <= 0)
            return;
        // If this page has grown to more than 20 letters, its oldest ones are also on the next page.
        var end = Math.Max(DisplayRangeStart - 1, Math.Min(DisplayRangeEnd, Letters.Count - 1) - ITEMS_PER_PAGE);
        OpenPage(Math.Max(0, end + 1 - ITEMS_PER_PAGE), end);
    }

    private void OnScrollLeft()
    {
        if (DisplayRangeEnd + 1 < Letters.Count)
            OpenPage(DisplayRangeEnd + 1, Math.Min(DisplayRangeEnd + ITEMS_PER_PAGE, Letters.Count - 1));
    }

    private void OpenPage(int start, int end)
    {
        isEnableUpdateReadTime = false;
        new DirectMessageUIAction(start, end).Perform(RootObject);
    }

    private void OnClickedReceiveAll()
    {
        if (!canReceiveAny || IsReceivingAll)
            return;
        SetCanReceive(false);
        (lettersToReceive, receivingFull) = (new(Letters.OfType<SupportMessage>()), false);
        ReceiveOnce();
    }

    private void ReceiveOnce()
    {
        while (lettersToReceive != null && lettersToReceive.TryDequeue(out var letter))
        {
            if (!DirectMessageSelectorSubview.CanReceiveMessage(letter, false))
                continue;
            if (DirectMessageSelectorSubview.CanReceiveMessage(letter, true))
            {
                SupportMessageScrollItemComponent.ReceiveSupportItem(RootObject, letter, true, _ => OnReceived(letter), EndReceiving);
                return;
            }
            receivingFull = true;
        }
        if (lettersToReceive == null)
            return;
        EndReceiving();
        var result = receivingFull ? "受け取り可能なものを受け取りました。\n※所持上限に達したため一部受け取れませんでした。" : "全て受け取りました。";
        new MessageBoxUIAction("一括受け取り", result, visibleCloseButton: false, textPivot: Pivot.Center).Perform(RootObject);
    }

    private void OnReceived(SupportMessage letter)
    {
        subView!.FindRow<SupportMessageScrollItemComponent>(DirectMessageSelectorSubview.GetKey(letter))?.UpdateMessageAndButton();
        ReceiveOnce();
    }

    private void EndReceiving()
    {
        lettersToReceive = null;
        if (RootObject.Exists())
            SetCanReceive(DirectMessageSelectorSubview.CanReceiveAny());
    }
}
