import { HttpInterceptor } from '@angular/common/http';
import { Type } from '@angular/core';
import { CachingInterceptor } from './cache/caching.interceptor';
import { CloudflareManagedChallengeInterceptor } from './challenges/cloudflare-managed-challenge.interceptor';
import { ApiCdnInterceptor } from './headers/api-cdn.interceptor';
import { ApiHeadersInterceptor } from './headers/api-headers.interceptor';
import { CredentialsInterceptor } from './headers/credentials.interceptor';
import { DeviceIdInterceptor } from './headers/device-id.interceptor';
import { RequestTimeoutInterceptor } from './headers/request-timeout.interceptor';
import { PerimeterXInterceptor } from './headers/perimeter-x.interceptor';
import { PrefetchedResponsesInterceptor } from './prefetched-responses.interceptor';
import { KeepaliveInterceptor } from './keepalive.interceptor';
import { PlatformHeaderInterceptor } from './headers/platform-header.interceptor';
import { IdpInterceptor } from './identity/idp.interceptor';
import { NativeHttpInterceptor } from './native/native-http.interceptor';
import { AppRequestInterceptor } from './rewrites/app-request.interceptor';
import { CognitoBasketInterceptor } from './rewrites/cognito-basket.interceptor';
import { PciSubmitInterceptor } from './rewrites/pci-submit.interceptor';

/** Requests pass these interceptors from top to bottom, and responses from bottom to top. */
export const interceptorChain: Type<HttpInterceptor>[] = [
  AppRequestInterceptor,
  // Cached responses don't need the headers below.
  CachingInterceptor,
  // Must run before `ApiCdnInterceptor`, which may change the URL of platform requests, and before
  // any interceptor that waits: the user may log out meanwhile.
  IdpInterceptor,
  DeviceIdInterceptor,
  ApiHeadersInterceptor,
  PerimeterXInterceptor,
  PlatformHeaderInterceptor,
  ApiCdnInterceptor,
  CredentialsInterceptor,
  // Comes after the headers, so that its retries include them.
  CloudflareManagedChallengeInterceptor,
  // Comes after the challenge, so that the timeout doesn't include the guest's time to solve it.
  RequestTimeoutInterceptor,
  // Sends the request itself in the phone app, which skips the interceptors below.
  NativeHttpInterceptor,
  PrefetchedResponsesInterceptor,
  PciSubmitInterceptor,
  CognitoBasketInterceptor,
  KeepaliveInterceptor,
];
