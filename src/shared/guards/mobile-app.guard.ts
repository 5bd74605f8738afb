import { inject } from '@angular/core';
import { CanActivateFn, Router } from '@angular/router';
import { NativeDevice } from '../../core/device/native-device';
import { StepBack } from '../shell/step-back';

/** Only allows the installed app. */
export const MobileAppGuard: CanActivateFn = () =>
  inject(NativeDevice).isNative || inject(Router).parseUrl('/');

/** Skips the welcome page when a guest goes back, because they have already seen it. */
export const GreetingGuard: CanActivateFn = () =>
  !inject(StepBack).isUnderWay() || inject(Router).parseUrl('/home');
