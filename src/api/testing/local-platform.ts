import { TestBed } from '@angular/core/testing';
import { CuvelSSOProvider } from '../../core/user/cuvel-sso-provider';
import { Login } from '../../core/user/sign-in-requests';
import { signInAs } from './set-up-api';

interface PlatformFault {
  method?: string;
  path: string;
  status?: number;
  headers?: Record<string, string>;
  delayMs?: number;
  body?: object;
  times?: number;
}

/** The parts of the local platform server that tests use. */
export interface LocalPlatform {
  apiBaseUrl: string;
  clock: { now(): number; set(milliseconds: number): void };
  menus: {
    change(chainProductId: number, fields: { isdisabled?: boolean; cost?: number }): void;
    sellOutOption(chainOptionId: number): void;
  };
  faults: { add(fault: PlatformFault): void };
  journal: { requests: { method: string; url: string; headers: Record<string, string> }[] };
  reset(now?: number): void;
  close(): Promise<void>;
}

/** Starts the server for one test file, on its own port. */
export async function startLocalPlatform(): Promise<LocalPlatform> {
  // Import this at run time, so that the app's compiler doesn't check the server's files.
  const load = (file: string) => import(`${process.cwd()}/server/${file}`);
  const { Platform } = await load('platform/platform.ts');
  const { buildServer } = await load('app.ts');
  const platform = new Platform();
  const server = buildServer(platform);
  const origin = await server.listen({ port: 0, host: 'localhost' });
  return Object.assign(platform, {
    apiBaseUrl: `${origin}/api`,
    close: () => server.close(),
  });
}

/** Signs in Dana, who has orders, favorites, cards and addresses on the local platform. */
export async function signInDana(): Promise<void> {
  const login = new Login({ login: 'dana@example.com', password: 'Brunch-4-two!' });
  signInAs(await TestBed.inject(CuvelSSOProvider).login(login));
}
