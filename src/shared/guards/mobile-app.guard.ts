import { inject } from '@angular/core';
import { CanActivateFn, Router } from '@angular/router';
import { NativeDevice } from '../../core/device/native-device';
import { StepBack } from '../shell/step-back';

/** Lets nobody in but guests of the installed app. */
export const MobileAppGuard: CanActivateFn = () =>
  inject(NativeDevice).isNative || inject(Router).parseUrl('/');

/** Whoever steps back to the greeting of new guests has seen it, and finds home. */
export const GreetingGuard: CanActivateFn = () =>
  !inject(StepBack).isUnderWay() || inject(Router).parseUrl('/home');
