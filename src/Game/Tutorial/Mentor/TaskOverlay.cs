namespace Pellorin.Tutorial;

/// <summary>
/// Shows the tutorial's current task in the mentor's speech bubble at the edge of the window, until the player has done the task.
/// </summary>
/// <remarks>The mentor and her speech bubble are hidden while the player places buildings.</remarks>
public sealed class TaskOverlay : LoadingStateHandler
{
    /// <summary>
    /// For some tutorial tasks, the game event that occurs when the player does the task, and how often the event must occur.
    /// </summary>
    /// <remarks>
    /// An event only counts if the named detail has the given value. Other tasks, such as those to build or open a building, are recognized
    /// by the words in their keys.
    /// </remarks>
    static readonly Dictionary<string, (string Event, string Detail, string Value, int Count)> tasks = new()
    {
        ["task_collect_carrot"] = ("OnCollect", "product", "carrot", 3),
        ["task_produce_carrot"] = ("OnCreateProductStarted", "product", "carrot", 3),
        ["task_produce_rabbitDNA"] = ("OnCollect", "product", "rabbitDNA", 1),
    };

    const string FillLine = "task_fill_first_caravansary_line";

    /// <summary>The time in seconds in which the mentor's speech bubble grows to its full size.</summary>
    const float GrowTime = 0.3f;

    readonly Picture bubble = new();
    readonly TextLocalization message = new();
    readonly SkeletonGraphic characterSkeleton = new();
    readonly Dictionary<string, int> taskDoneCount = [];
    SceneObject taskObject = null!, bubbleObject = null!;

    /// <summary>A counter that increases with each new text of the scripted tutorial, so that an older text is no longer shown.</summary>
    /// <remarks>Each text waits until no screen is open. The counter also increases when the current text is removed.</remarks>
    int miniDialogs;

    public static TaskOverlay? instance => Single<TaskOverlay>.Instance;

    public bool isActive { get; private set; }

    public static SceneObject Build()
    {
        var overlay = new TaskOverlay();
        var back = new SceneObject("Back", Box.Fill()) { overlay.bubble };
        // The bubble is mirrored for right-to-left languages, so that it always points at the mentor.
        back.Transform.LocalScale = new(_localization.isRTL ? -1 : 1, 1, 1);
        return new("TasksOverlay_Group", GUIUtils.FullScreen())
        {
            new Canvas { Order = CanvasOrder.Mentor },
            overlay,
            (overlay.taskObject = new("Task", Box.At(6, -64, 430, 130, Anchor.Left), active: false)
            {
                new SceneObject("Mentor", Box.At(0, 0, 120, 130, Anchor.Left)) { overlay.characterSkeleton },
                (overlay.bubbleObject = new("Bubble", Box.At(112, 0, 310, 116, Anchor.Left))
                {
                    back,
                    new SceneObject("Text", Box.Fill(new(34, 14, 20, 20)))
                    {
                        new Label
                        {
                            FontSize = 23, SmallestSize = 14, IsBold = true, Wraps = true, Color = Kit.Ink, Anchor = Anchor.Center,
                        },
                        overlay.message,
                    },
                }),
            }),
        };
    }

    /// <summary>Shows the text with the given key in the mentor's speech bubble, as soon as no screen is open.</summary>
    /// <remarks>Meant for the tutorial that the server's JavaScript program controls.</remarks>
    public async Task ShowNewTask(string text)
    {
        var number = ++miniDialogs;
        while (_navigator.IsAnyScreenOpen())
        {
            await Task.Delay(TimeSpan.FromMilliseconds(100), App.Clock);
            if (IsDestroyed || number != miniDialogs)
                return;
        }
        SetBubble("task-bubble-blue");
        message.SetText(true, text, []);
        Appear();
    }

    public void HideCurrentTask() => Hide(false);

    /// <param name="gotoNext">Whether the player has done the task, so that the tutorial continues with the next step.</param>
    public void Hide(bool gotoNext)
    {
        if (gotoNext)
        {
            SetBubble("task-bubble-green");
            ResetBubble(Vector3.One); // The bubble may still be growing.
            App.Tweens.PunchScale(bubbleObject, new(0.1f, 0.1f, 0.1f));
            if (_trainingManager.GetCurrentStep() is { } step)
                _trainingManager.OnStepFinished(step.key);
            else
                Qeltlogger.LogWarning("The current turorial step is null during the task overlay hide!");
            return;
        }
        miniDialogs++;
        CancelDelay(Show);
        isActive = false;
        HideWhileEditing();
    }

    protected override async Task OnLoaderKilled()
    {
        await base.OnLoaderKilled();
        if (_appController.skipTraining || AppController.MAP_VISIT)
            return;
        characterSkeleton.Data = MentorPopup.GetMentorCharacterSkeleton();
        _player.LevelUp += Player_LevelupHandler;
        // Subscribe now and not when the task appears, because the tap that starts the task may also complete it.
        _networkManager.EventAdded += NetworkManager_EventAddedHandler;
        _trainingManager.StepChanged += TrainingManager_StepChangedHandler;
        // The screen of a building moves the camera to the building, which the speech bubble could then cover.
        _navigator.OnPush += (_, _) => Delay(UncoverBuildings, 0);
        Building.OnPreviewModeChange += Building_OnPreviewModeChange;
        Building.OnEditModeChange += Building_OnEditModeChange;
        // The player may have sent away the customer that the task is about.
        OrderProvider.Instance?.OrderRecreated += (_, _) => CheckTaskSoon();
        if (_trainingManager.GetCurrentStep() is { type: TrainingStep.Types.task } step)
            Delay(Show, step.delay);
        characterSkeleton.SceneObject.Active = TrainingManager2.instance is not { } script || !await script.isTutorial2Enabled();
    }

    protected override void OnDestroyed()
    {
        Building.OnPreviewModeChange -= Building_OnPreviewModeChange;
        Building.OnEditModeChange -= Building_OnEditModeChange;
    }

    /// <summary>Whether the city shows that the player has already done the task of the given tutorial step.</summary>
    /// <remarks>This includes tasks that the player has done in another way, or during two sessions.</remarks>
    static bool IsDone(TrainingStep step)
    {
        var (task, words) = (step.key, step.key.Split('_'));
        if (words is ["task", "build" or "open", ..] && step.building is { } type)
            return _sceneManager.mapElements.GetAll(type).OfType<Building>().Any(building =>
                building.state != Building.State.preview
                    && (words[1] == "build" || building is { level: > 0, state: Building.State.normal }));
        if (words is ["task", "pass" or "sell", .., var product])
            return OrderProvider.Instance is { CurrentOrderCharacters.Count: > 0 } board
                // The task is not done while a customer is being replaced, because the next customer may want the product, too.
                && !board.CurrentOrderCharacters.Any(customer => Wants(customer, product) || customer.Order.deleted);
        if (task == "task_produce_carrot")
            return _sceneManager.mapElements.GetAll<Factory2>(MapElement.Type.plantProducer)
                .TrueForAll(field => field.workingState != FactoryProduct.State.wait);
        if (task == "task_produce_rabbitDNA")
            return _player.storage.Count(Resource.Type.rabbitDNA) > 0;
        return task == FillLine
            && _sceneManager.mapElements.Get<Caravansary>(MapElement.Type.caravansary)?.lines is [{ waiting: true }, ..];
    }

    void TrainingManager_StepChangedHandler(object sender, Events.TrainingEventArgs args)
    {
        if (args.newStep.type != TrainingStep.Types.task || _trainingManager.GetCurrentStep() == null)
        {
            Hide(false);
            return;
        }
        CancelDelay(Show);
        Delay(Show, args.newStep.delay);
        _trainingManager.CheckForTaskHint();
    }

    void Show()
    {
        if (_trainingManager.GetCurrentStep() is not { } step)
            return;
        if (step.type != TrainingStep.Types.task)
        {
            Qeltlogger.Log($"TaskOverlay.Show was called but current tutorial step is '{step.key}' which is a '{step.type}' (not a 'task'). Will ignore.");
            return;
        }
        SetBubble("task-bubble-blue");
        message.SetText(true, step.key, []);
        Appear();
        CheckTask();
    }

    /// <summary>Checks in the next frame whether the player has done the tutorial's current task.</summary>
    /// <remarks>Until then, all other handlers of the same event have run.</remarks>
    void CheckTaskSoon()
    {
        CancelDelay(CheckTask);
        Delay(CheckTask, 0);
    }

    void CheckTask()
    {
        if (_trainingManager.GetCurrentStep() is { type: TrainingStep.Types.task } step && IsDone(step))
            Hide(true);
    }

    void Appear()
    {
        if (!isActive)
        {
            isActive = true;
            HideWhileEditing();
            characterSkeleton.State?.Set(0, "appearing", loop: false).MixDuration = 0;
            characterSkeleton.State?.Queue(0, "idle", loop: true);
            characterSkeleton.Step(0);
            ResetBubble(new(0, 0, 1));
            App.Tweens.Scale(bubbleObject, Vector3.One, GrowTime, Ease.OutBack);
        }
        UncoverBuildings();
    }

    void ResetBubble(Vector3 scale)
    {
        App.Tweens.Stop(bubbleObject);
        bubbleObject.Transform.LocalScale = scale;
    }

    /// <summary>
    /// Moves the camera so that the speech bubble does not cover the buildings that the player needs for the current task.
    /// </summary>
    /// <remarks>
    /// If the player has opened another building, the camera uncovers that building instead, because the player may want to drag products
    /// to it.
    /// </remarks>
    public void UncoverBuildings()
    {
        CancelDelay(UncoverBuildings);
        if (!taskObject.Active)
            return;
        if (_cameraPan.isZooming || _cameraPan.isPlayerDragging)
        {
            // Wait until the camera stops: the buildings may still grow below the speech bubble, and the player may be dragging over the
            // city.
            Delay(UncoverBuildings, 0.1f);
            return;
        }
        var buildings = _trainingManager.taskBuildings.ToList();
        if (_navigator.Peek() is MapElementScreen { building: { } opened } && !buildings.Contains(opened))
            buildings = opened is Land ? [] : [opened]; // Nothing is dragged to land that is for sale.
        // The camera may still be moving, so calculate with the view at its destination.
        var view = _mainCamera.View with { Center = _mainCamera.View.Center + _cameraPan.target - _cameraPan.pan };
        var corners = buildings.SelectMany(Corners).Select(view.ToScreen).ToList();
        if (corners.Count == 0)
            return;
        var (low, high) = (corners.Aggregate(Vector2.Min), corners.Aggregate(Vector2.Max));
        var words = taskObject.Box.WorldRectangle;
        if (high.X <= words.Left || low.X >= words.Right || high.Y <= words.Bottom || low.Y >= words.Top)
            return;
        var isLeft = words.Left + words.Right < view.Width;
        var aside = isLeft ? words.Right - low.X : words.Left - high.X;
        // The camera moves until the buildings are beside the speech bubble, or above it if there is too little space beside it. In a tall
        // window, the buildings always go above the bubble. Otherwise, the neighbors of a field would leave the view.
        var fits = view.Width > view.Height && (isLeft ? high.X + aside <= view.Width : low.X + aside >= 0);
        _cameraPan.Moveto(_cameraPan.target, fits ? new(aside, 0) : new((view.Width - low.X - high.X) / 2, words.Top - low.Y));

        static IEnumerable<Vector3> Corners(Building building)
        {
            var (middle, half) = (building.Transform.Position, building.halfSize);
            return [middle - half, middle + half, middle - half with { Z = -half.Z }, middle + half with { Z = -half.Z }];
        }
    }

    /// <summary>
    /// Hides the tutorial's current task while the player places or moves buildings, because the player needs the space for them.
    /// </summary>
    void HideWhileEditing() => taskObject.Active = isActive && !Building.EDIT_MODE && !Building.PREVIEW_MODE;

    void Building_OnPreviewModeChange(BuildingEvent.PreviewModeEventArgs args) => HideWhileEditing();

    void Building_OnEditModeChange(BuildingEvent.EditModeEventArgs args) => HideWhileEditing();

    void SetBubble(string name) => bubble.Sprite = Kit.Sprite(name);

    void NetworkManager_EventAddedHandler(NetworkManager sender, NetEvent.NetworkEventAddedArgs args)
    {
        if (_trainingManager.GetCurrentStep() is not { type: TrainingStep.Types.task, key: var key })
            return;
        var (name, details) = (args.nevent.Type, args.nevent.Parameters ?? []);
        var isDone = key.Split('_') switch
        {
            [_, "build", var kind, ..] => name is "OnCreateStarted" or "OnUpgrade" && details.GetValueOrDefault("building") == kind,
            [_, "open", var kind, ..] => name == "OnOpen" && details.GetValueOrDefault("building") == kind,
            [_, "pass" or "sell", .., var product] => name == "OnCompleteOrder" && IsWished(details.GetValueOrDefault("orderId"), product),
            _ when key == FillLine => name == "OnLoadCargo" && Caravansary.IsLoaded(details.GetValueOrDefault("lineIndex")),
            _ => tasks.TryGetValue(key, out var task) && name == task.Event && details.GetValueOrDefault(task.Detail) == task.Value
                && CheckTaskCount(key, task.Count),
        };
        if (isDone)
            Hide(true);
        else
            CheckTaskSoon();
    }

    static bool IsWished(string? order, string product) => OrderProvider.Instance is { } board
        && board.CurrentOrderCharacters.Any(customer => customer.Order.id.ToString() == order && Wants(customer, product));

    static bool Wants(OrderCharacter customer, string product) => customer.Order.requirements.Any(wish => wish.name == product);

    bool CheckTaskCount(string stepKey, int maxCount) =>
        (taskDoneCount[stepKey] = taskDoneCount.GetValueOrDefault(stepKey) + 1) >= maxCount;

    void Player_LevelupHandler(Player sender, PlayerEvent.PlayerChangesArgs args)
    {
        if (_trainingManager.currentStepKey is var key && (key.StartsWith("task_levelup_") || key.StartsWith("task_reach_level_")))
            Hide(true);
    }
}
