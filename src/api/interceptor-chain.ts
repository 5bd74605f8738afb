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
import { RetrySlowReadsInterceptor } from './retry-slow-reads.interceptor';
import { PlatformHeaderInterceptor } from './headers/platform-header.interceptor';
import { IdpInterceptor } from './identity/idp.interceptor';
import { NativeHttpInterceptor } from './native/native-http.interceptor';
import { AppRequestInterceptor } from './rewrites/app-request.interceptor';
import { CognitoBasketInterceptor } from './rewrites/cognito-basket.interceptor';
import { PciSubmitInterceptor } from './rewrites/pci-submit.interceptor';

/** What every request passes, in this order; answers come back in the reverse one. */
export const interceptorChain: Type<HttpInterceptor>[] = [
  AppRequestInterceptor,
  // What the cache answers needs none of the headers below.
  CachingInterceptor,
  DeviceIdInterceptor,
  // Knows requests to the platform by their address, which the content network may change.
  IdpInterceptor,
  ApiHeadersInterceptor,
  PerimeterXInterceptor,
  PlatformHeaderInterceptor,
  ApiCdnInterceptor,
  CredentialsInterceptor,
  // What it sends again carries all headers.
  CloudflareManagedChallengeInterceptor,
  // Each try has its own time, and a guest all the time for a challenge.
  RequestTimeoutInterceptor,
  // All tries of a slow read share that time.
  RetrySlowReadsInterceptor,
  // On the phone the chain ends here.
  NativeHttpInterceptor,
  PrefetchedResponsesInterceptor,
  PciSubmitInterceptor,
  CognitoBasketInterceptor,
  KeepaliveInterceptor,
];
