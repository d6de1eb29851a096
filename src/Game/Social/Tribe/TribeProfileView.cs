namespace Pellorin.Social;

/// <summary>Displays the profile of a tribe with the list of its members.</summary>
public class TribeProfileView : TribeBaseView
{
    readonly TextLocalization memberCount = new(), tribeName = new(), totalScore = new(), tribeDonationNumber = new(), tribeId = new();
    readonly PersianText tribeDescription = new()
    {
        FontSize = 20, SmallestSize = 13, Wraps = true, Color = Kit.Ink.WithAlpha(0.8f), Anchor = Anchor.Left,
    };

    public override Type type => Type.none;

    public TribeData? tribeData { get; protected set; }

    protected RecyclerVerticalScroll membersRecycler { get; } =
        new(TribeMemberListItemRenderer.Build) { listType = ListCustomFeatures.ListKinds.Tooltip };

    /// <summary>Returns the relation of the current player to the members of the displayed tribe.</summary>
    /// <remarks>The relation determines which actions the menus of the members' rows offer.</remarks>
    protected virtual PlayerRelation.Type SetTribeMembersRelationType() => PlayerRelation.Type.none;

    /// <summary>
    /// Creates the view of a tribe's profile, with an optional input field for the description and the given buttons beside the tribe's
    /// name.
    /// </summary>
    /// <param name="edit">The input field that replaces the description for a player who may edit it.</param>
    public static SceneObject Build(TribeProfileView view, SceneObject? edit = null, params SceneObject[] buttons)
    {
        var head = new SceneObject("Head", Box.Top(76))
        {
            new Row { Spacing = 12, Align = Anchor.Left },
            new SceneObject("Name", Box.Fill())
            {
                new Column { Align = Anchor.Left }, Kit.Line(view.tribeName, 30, 44), Kit.Line(view.tribeId, 15, 20),
            },
        };
        foreach (var button in buttons)
            head.Add(button);
        var description = new SceneObject("Description", Box.Top(58)) { new SceneObject("Text", Box.Fill()) { view.tribeDescription } };
        if (edit != null)
            description.Add(edit);
        return new(view.GetType().Name, Box.Fill())
        {
            view,
            new Column { Spacing = 8 },
            head,
            description,
            new SceneObject("Numbers", Box.Top(48))
            {
                new Row { Spacing = 10, Align = Anchor.Left },
                Kit.Icon("people", 42), Number(view.memberCount), Kit.Icon("cup", 42), Number(view.totalScore),
                Kit.Icon("gift", 42), Number(view.tribeDonationNumber),
            },
            Kit.List(view.membersRecycler, new(0, 84) { Columns = 1, Spacing = new(8) }),
        };
    }

    /// <summary>Displays the tribe from the given server response, or the player's own tribe if <paramref name="data"/> is null.</summary>
    public override void SetData(object? data)
    {
        if (data is byte[] answer)
            tribeData = ThriftCodec.FromBytes<TribeData>(answer);
        UpdateView();
        membersRecycler.RefillCells(); // RefillCells scrolls back to the first member.
    }

    protected virtual void UpdateView()
    {
        if (tribeData is not { } tribe)
            return;
        var relation = (int)SetTribeMembersRelationType();
        tribe.Members.ForEach(member => member.RelationType = relation);
        membersRecycler.AddDataToSource(tribe.Members);
        membersRecycler.RefreshCells();
        ShowTexts(tribe);
    }

    protected virtual void ShowTexts(TribeData tribe)
    {
        memberCount.SetText(false, $"{tribe.Members.Count}/{Tribe.MaxMemberCount(tribe.Level)}");
        tribeDescription.SetText(tribe.Description);
        tribeName.SetText(false, tribe.Name.AsName());
        totalScore.SetText(false, Kit.Number(tribe.Score));
        tribeDonationNumber.SetText(false, Kit.Number(tribe.DonatesNumber));
        tribeId.SetText(false, $"Tribe ID: {tribe.Id}".AsTyped());
        tribeId.SceneObject.Active = _appController.moderatorMode;
    }

    static SceneObject Number(TextLocalization text) => new("Number", Box.Left(130)) { Kit.Line(text, 23, 44) };
}
