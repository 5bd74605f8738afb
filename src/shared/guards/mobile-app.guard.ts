import { inject } from '@angular/core';
import { CanActivateFn, Router } from '@angular/router';
import { NativeDevice } from '../../core/device/native-device';

/** Lets nobody in but guests of the installed app. */
export const MobileAppGuard: CanActivateFn = () =>
  inject(NativeDevice).isNative || inject(Router).parseUrl('/');
