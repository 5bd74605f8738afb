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

/** Every request passes these in this order, and every response in reverse order. */
export const interceptorChain: Type<HttpInterceptor>[] = [
  AppRequestInterceptor,
  // Cached responses don't need the headers below.
  CachingInterceptor,
  DeviceIdInterceptor,
  // Recognizes platform requests by their URL, which `ApiCdnInterceptor` may change.
  IdpInterceptor,
  ApiHeadersInterceptor,
  PerimeterXInterceptor,
  PlatformHeaderInterceptor,
  ApiCdnInterceptor,
  CredentialsInterceptor,
  // Comes after the headers, so that the requests it repeats have them, too.
  CloudflareManagedChallengeInterceptor,
  // Comes after the challenge, so that guests have all the time they need for that.
  RequestTimeoutInterceptor,
  // All retries of a slow read share that timeout.
  RetrySlowReadsInterceptor,
  // In the phone app, the chain ends here.
  NativeHttpInterceptor,
  PrefetchedResponsesInterceptor,
  PciSubmitInterceptor,
  CognitoBasketInterceptor,
  KeepaliveInterceptor,
];
