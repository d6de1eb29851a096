namespace Pellorin.Buildings;

// Creating a building: it is chosen from the menu, placed, paid for, built and opened.
public partial class Building
{
    /// <summary>Whether the building was removed from the map, although its object still exists until the end of the frame.</summary>
    bool isRemoved;

    /// <summary>Raised when the building is removed from the map.</summary>
    public event BuildingEvent.DestroyEvent? OnDestroy;

    /// <summary>
    /// Shows a new building of the given type on the map as a preview, so that the player can place it. If there is no free space, returns
    /// false, and the caller must cancel the construction.
    /// </summary>
    /// <remarks>The preview appears near the middle of the window.</remarks>
    public virtual bool CreateFromMenu(string name)
    {
        CreateNewData(name);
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
        return true;
    }

    /// <summary>
    /// Starts the construction of the building that the player has placed on the map. If resources are missing, offers them for gems, and
    /// runs again after the purchase.
    /// </summary>
    /// <param name="args">How the player has paid for missing resources. Null at the first attempt.</param>
    /// <param name="selectIfNotLocked">
    /// Whether to select the building afterwards. While the tutorial blocks the building, it is always marked as selected, but opens no
    /// screen.
    /// </param>
    public void Construct(BaseConfirmPopup.BasePopupArgs? args = null, bool selectIfNotLocked = true)
    {
        if (AchievementLoader.instance?.achievementSetter is { } achievements)
        {
            // The handler is removed first, because this method runs again after the player has bought missing resources, and the handler
            // must be added only once.
            StateChanged -= achievements.Building_StateChangedHandler;
            StateChanged += achievements.Building_StateChangedHandler;
        }
        var construction = About("OnCreateStarted");
        if (_scriptEngine.FireCheck(construction))
            Begin(construction, args, selectIfNotLocked);
        else if (!constructionRequirements.enough)
            OfferMissing();
        else
            CancelCreate();
        _cameraPan.lockForBuildingManipulation = false;
    }

    /// <summary>Removes the preview of a new building from the map, because the building will not be built.</summary>
    public void CancelCreate()
    {
        if (isRemoved)
            return;
        StateChanged -= StateChangeHandler;
        _sceneManager.DispatchBuildingConstructionCancelEvent(this);
        Leave();
    }

    /// <summary>
    /// Finishes the current construction or upgrade, and reports to the server how many gems the player has paid for that.
    /// </summary>
    /// <param name="setToOpening">Whether the player must still open the finished building with a tap. If not, it opens at once.</param>
    public virtual void FinishCreate(int gems, bool setToOpening)
    {
        if (state == State.underConstruction) // A building without construction time is already open and stays in that state.
            state = setToOpening ? State.opening : State.normal;
        _player.buildings.TryAdd(id, this);
        SetPreviewModeStatus(false);
        Tell("OnCreateFinished", ("gems", gems), ("cgem", _player.pearl));
    }

    /// <summary>
    /// Creates a building of the given type at a free position and finishes it at once, either already open or waiting for the player to
    /// open it with a tap. Returns false if there is no free space or the game rules do not allow the building.
    /// </summary>
    public virtual bool CreateQuickly(string name, bool openAutomatically, bool moveCamera, bool zoomCamera)
    {
        CreateNewData(name);
        if (!FindEmptySpot(moveCamera, zoomCamera))
        {
            Qeltlogger.LogWarning($"FindEmptySpot returned false in CreateQuick('{name}')");
            return false;
        }
        var construction = About("OnCreateStarted");
        if (!_scriptEngine.FireCheck(construction))
            return false;
        Begin(construction, null, selectIfNotLocked: false);
        FinishCreate(0, setToOpening: !openAutomatically);
        return true;
    }

    /// <summary>Moves the preview of a new building from an occupied position to free space.</summary>
    public void MoveBackToEmptySpace()
    {
        var place = _tileManager2.FindEmptySpot(this, _cameraPan.raycastHit.Point);
        Transform.Position = place;
        _cameraPan.Moveto(place, Vector2.Zero);
        DispatchMoveEvent(new(place, isBegin: false, isEnd: false, []));
    }

    /// <summary>Creates the data of a new building of the given type, without placing the building on the map.</summary>
    /// <remarks>Does not call Building.Init, which would already place the building on the map and change its state.</remarks>
    void CreateNewData(string name) =>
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

    void Begin(ExecutionContext construction, BaseConfirmPopup.BasePopupArgs? args, bool selectIfNotLocked)
    {
        var requirements = constructionRequirements;
        buildingData!.FinishTime = TimeManagerCore.UtcNowTimestamp + constructionTime;
        _sceneManager.AddMeAsKeyOwner(typeString, this);
        id = buildingData.Id = ID_COUNTER;
        _player.buildings.TryAdd(id, this);
        var (x, z) = _tileManager2.GetCornerTile(Transform.Position, size);
        Tell("OnCreateStarted", ("building", typeString), ("x", x), ("y", z), ("gems", args?.Gems ?? 0), ("cgem", _player.pearl),
            AdsManager.VideoGemsParameter(args?.VideoGems), ("variation", buildingData.Variant = variation));
        _scriptEngine.FireEvent(construction);

        state = State.underConstruction;
        SetPreviewModeStatus(false);
        OpenIfInstant();
        ID_COUNTER--;
        if (requirements is [{ product.type.isToken: false }, ..])
            GUIAnimator.ReduceOneByOne(requirements, Transform.Position, 1, 0.25f, is3D: true, showMines: true);
        if (assetRules is { } rules)
            MenuData.instance.AddElement(rules.menuType);
        _tileManager2.PlaceByTransformPosition(this);
        ForgetTouch();
        // This deselects every building, including the new one, which has been selected since it was a preview.
        _sceneManager.DispatchEarthTouch(passTrainingLock: true);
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

    /// <summary>
    /// Offers the missing resources for gems, and removes the preview of the new building if the player does not buy them.
    /// </summary>
    /// <remarks>The preview stays on the map while the popup with the offer is open.</remarks>
    void OfferMissing()
    {
        var popup = _purchaseManager.OfferMissing(constructionRequirements, constructionTime);
        popup.OnAccept += (_, args) => Construct(args);
        popup.OnClosed += Popup_ClosedHandler;

        void Popup_ClosedHandler(BasePopup sender, PopupEvent.BasePopupArgs args)
        {
            popup.OnClosed -= Popup_ClosedHandler;
            // If the player has opened the store to get gems, the preview stays until the store closes. See Navigator_PopHandler.
            if (state == State.preview && !isRemoved && _navigator.GetLastScreenType() != Navigator.ScreenType.purchase)
                CancelCreate();
        }
    }

    /// <summary>Removes the preview of a new building if the player closes the store without having paid for the building.</summary>
    /// <remarks>The store opens if the player lacks gems for missing resources.</remarks>
    void Navigator_PopHandler(Navigator sender, ScreenEvent.Args args)
    {
        if (args.type == Navigator.ScreenType.purchase && state == State.preview)
            CancelCreate();
    }

    /// <summary>Opens the building at once if its construction takes no time.</summary>
    protected void OpenIfInstant()
    {
        if (constructionTime != 0)
            return;
        state = State.opening;
        state = State.normal;
    }

    void FinishOpening()
    {
        if (!_scriptEngine.FireEvent(About("OnOpen", ("level", level))))
            return;
        Tell("OnOpen", ("building", typeString));
        var (xp, rewards) = EvaluateWithoutThis(() => (xpGain, openingReward));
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

    /// <summary>Removes the building from the map and destroys its object.</summary>
    void Leave()
    {
        isRemoved = true;
        _navigator.OnPop -= Navigator_PopHandler;
        UnsubscribeFromEarthTouch();
        ForgetTouch();
        _sceneManager.mapElements.Remove(this);
        SetPreviewModeStatus(false);
        OnDestroy.Raise(handler => handler(this));
        SceneObject.Destroy();
    }
}
