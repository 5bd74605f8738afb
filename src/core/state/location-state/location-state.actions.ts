import { Injectable } from '@angular/core';
import { doorTo, tells } from '../door-to';
import { commands } from './location-state.reducer';

/** Sends commands from the finder's controls to its map. */
@Injectable({ providedIn: 'root' })
export class LocationStateActions extends doorTo(tells(commands)) {}
