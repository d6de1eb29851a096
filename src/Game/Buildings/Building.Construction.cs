namespace Pellorin.Buildings;

// How a building comes: chosen from the menu, placed, paid, waited for and opened.
public partial class Building
{
    /// <summary>Off the map; its object lives until the end of the frame.</summary>
    bool isGone;

    /// <summary>It leaves the map.</summary>
    public event BuildingEvent.DestroyEvent? OnDestroy;

    /// <summary>Puts it up as a preview near the middle of the screen, for the player to place.</summary>
    /// <returns>False when there is no room. The caller then cancels it.</returns>
    public virtual bool CreateFromMenu(string name)
    {
        BeNew(name);
        state = State.preview;
        isStationary = selected = true;
        SetPreviewModeStatus(true);
        if (!FindEmptySpot(moveTo: true, zoomTo: false))
            return false;
        _sceneManager.DispatchEarthTouch(passTrainingLock: false);
        _navigator.Push(Navigator.ScreenType.construction, new(this, null));
        _sceneManager.DispatchEarthTouch(passTrainingLock: true);
        SceneManager.OnEarthTouch += SceneManager_EarthTouchHandler;
        _navigator.OnPop += Navigator_PopHandler;
        TileTouchHandler.PREVIEWED_ELEMENT = this;
        if (assetRules is { menuType: not MenuTabs.Decorations }
            && _tileManager2.GetTiles(this).Exists(tile => tile?.mapElement is { assetRules.isFloor: true }))
            LogManager.Alert("no_room_on_grass_alert"); // or he wonders why it stands on the road
        return true;
    }

    /// <summary>Begins to build the preview. What is missing is offered for gems; then it all begins anew.</summary>
    /// <param name="args">The answer of that offer.</param>
    public void Construct(BaseConfirmPopup.BasePopupArgs? args = null, bool selectIfNotLocked = true)
    {
        if (AchievementLoader.instance?.achievementSetter is { } achievements)
        {
            StateChanged -= achievements.Building_StateChangedHandler; // once, also for who comes back from the store
            StateChanged += achievements.Building_StateChangedHandler;
        }
        var question = About("OnCreateStarted");
        if (_scriptEngine.FireCheck(question))
            Begin(question, args, selectIfNotLocked);
        else if (!constructionRequirements.enough)
            OfferMissing();
        else
            CancelCreate();
        _cameraPan.lockForBuildingManipulation = false;
    }

    /// <summary>Gives the preview up.</summary>
    public void CancelCreate()
    {
        if (isGone)
            return;
        StateChanged -= StateChangeHandler;
        _sceneManager.DispatchBuildingConstructionCancelEvent(this);
        Leave();
    }

    /// <summary>Ends a construction or an upgrade.</summary>
    /// <param name="gems">Paid to end it now.</param>
    /// <param name="setToOpening">The player opens it himself.</param>
    public virtual void FinishCreate(int gems, bool setToOpening)
    {
        if (state == State.underConstruction) // what took no time is open already
            state = setToOpening ? State.opening : State.normal;
        _player.buildings.TryAdd(id, this);
        SetPreviewModeStatus(false);
        Tell("OnCreateFinished", ("gems", gems), ("cgem", _player.pearl));
    }

    /// <summary>Puts it up and finishes it in one go, unasked and unplaced.</summary>
    /// <returns>False when there is no room for it, or the rules refuse it.</returns>
    public virtual bool CreateQuickly(string name, bool openAutomatically, bool moveCamera, bool zoomCamera)
    {
        BeNew(name);
        if (!FindEmptySpot(moveCamera, zoomCamera))
        {
            Qeltlogger.LogWarning($"FindEmptySpot returned false in CreateQuick('{name}')");
            return false;
        }
        var question = About("OnCreateStarted");
        if (!_scriptEngine.FireCheck(question))
            return false;
        Begin(question, null, selectIfNotLocked: false);
        FinishCreate(0, setToOpening: !openAutomatically);
        return true;
    }

    /// <summary>Moves a preview that stands in the way to the nearest room.</summary>
    public void MoveBackToEmptySpace()
    {
        var place = _tileManager2.FindEmptySpot(this, _cameraPan.raycastHit.Point);
        Transform.Position = place;
        _cameraPan.Moveto(place, Vector2.Zero);
        DispatchMoveEvent(new(place, isBegin: false, isEnd: false, []));
    }

    /// <summary>Without a state: the others hear of it when all is ready.</summary>
    void BeNew(string name) =>
        base.Init(new BuildingData(ID_COUNTER, (int)GetType(name), (int)State.preview, 0, 0) { Variant = variation });

    bool FindEmptySpot(bool moveTo, bool zoomTo)
    {
        try
        {
            var (width, height) = App.Platform.Graphics.ScreenSize;
            if (!_cameraPan.HasRaycastHit(new(width / 2, height / 2)))
                throw new InvalidOperationException("There is no camera raycast on screen.");
            Transform.Position = _tileManager2.FindEmptySpot(this, _cameraPan.raycastHit.Point);
            if (moveTo)
                _cameraPan.Moveto(Transform.Position, Vector2.Zero);
            if (zoomTo)
                _cameraPan.Zoomto(float.MinValue);
            return true;
        }
        catch (Exception error)
        {
            Qeltlogger.LogDebug(error.Message);
            return false;
        }
    }

    void Begin(ExecutionContext question, BaseConfirmPopup.BasePopupArgs? args, bool selectIfNotLocked)
    {
        _tileManager2.OpenLandBelow(this);
        var requirements = constructionRequirements;
        buildingData!.FinishTime = TimeManagerCore.UtcNowTimestamp + constructionTime;
        _sceneManager.AddMeAsKeyOwner(typeString, this);
        id = buildingData.Id = ID_COUNTER;
        _player.buildings.TryAdd(id, this);
        var (x, z) = _tileManager2.GetCornerTile(Transform.Position, size);
        Tell("OnCreateStarted", ("building", typeString), ("x", x), ("y", z), ("gems", args?.Gems ?? 0), ("cgem", _player.pearl),
            AdsManager.Paid(args?.VideoGems), ("variation", buildingData.Variant = variation));
        _scriptEngine.FireEvent(question);

        state = State.underConstruction;
        SetPreviewModeStatus(false);
        OpenIfReady();
        ID_COUNTER--;
        if (requirements is [{ product.type.isToken: false }, ..])
            GUIAnimator.ReduceOneByOne(requirements, Transform.Position, 1, 0.25f, is3D: true, showMines: true);
        if (assetRules is { } rules)
            MenuData.instance.AddElement(rules.menuType);
        _tileManager2.PlaceByTransformPosition(this);
        ForgetTouch();
        _sceneManager.DispatchEarthTouch(passTrainingLock: true); // this one lets go, too
        if (IsLockedForTraining())
        {
            selected = true;
            DispatchSelectEvent(true, isStationary);
            SceneManager.OnEarthTouch += SceneManager_EarthTouchHandler;
        }
        else if (selectIfNotLocked)
            Select(false);
        _sceneManager.DispatchBuildingConstructionStartEvent(this);
    }

    /// <summary>The preview waits behind the popup. However that closes, the building is paid for or goes.</summary>
    void OfferMissing()
    {
        var popup = BuyRequirementsPopup.Offer(constructionRequirements);
        popup.OnAccept += (_, args) => Construct(args);
        popup.OnClosed += Popup_ClosedHandler;

        void Popup_ClosedHandler(BasePopup sender, PopupEvent.BasePopupArgs args)
        {
            popup.OnClosed -= Popup_ClosedHandler;
            // who has gone to the store for gems comes back by way of the navigator
            if (state == State.preview && !isGone && _navigator.GetLastScreenType() != Navigator.ScreenType.purchase)
                CancelCreate();
        }
    }

    /// <summary>The store has been closed: nobody waits any more for the gems that were missing.</summary>
    void Navigator_PopHandler(Navigator sender, ScreenEvent.Args args)
    {
        if (args.type == Navigator.ScreenType.purchase && state == State.preview)
            CancelCreate();
    }

    /// <summary>What takes no time needs no site either.</summary>
    protected void OpenIfReady()
    {
        if (constructionTime != 0)
            return;
        state = State.opening;
        state = State.normal;
    }

    void BeOpened()
    {
        var question = About("OnOpen");
        question.Arguments["level"] = new(level);
        if (!_scriptEngine.FireEvent(question))
            return;
        Tell("OnOpen", ("building", typeString));
        var (xp, rewards) = WithoutCountingThis(() => (xpGain, openingReward));
        GUIAnimator.AchieveOneByOne(Resource.Type.xp, xp, Transform.Position, 1.5f, 0, is3D: true, hasDestination: true);
        foreach (var reward in rewards)
            GUIAnimator.Reward(reward, Transform.Position, 1, 0, is3D: true);
        DispatchVariantChange();
    }

    void ForgetTouch()
    {
        TileTouchHandler.PREVIEWED_ELEMENT = null;
        TileTouchHandler.ClearDisplacedElement();
    }

    /// <summary>Takes it off the map for good.</summary>
    void Leave()
    {
        isGone = true;
        _navigator.OnPop -= Navigator_PopHandler;
        ForgetEarthTouch();
        ForgetTouch();
        _sceneManager.mapElements.Remove(this);
        SetPreviewModeStatus(false);
        OnDestroy.Raise(handler => handler(this));
        SceneObject.Destroy();
    }
}
