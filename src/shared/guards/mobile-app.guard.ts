import { inject } from '@angular/core';
import { CanActivateFn, Router } from '@angular/router';
import { NativeDevice } from '../../core/device/native-device';

/** Only allows the installed app. */
export const MobileAppGuard: CanActivateFn = () =>
  inject(NativeDevice).isNative || inject(Router).parseUrl('/');
