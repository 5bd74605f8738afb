import { Injectable } from '@angular/core';
import { doorTo, tells } from '../door-to';
import { events } from './event-state.reducer';

/**
 * Tells the analytics what happened: a method for each kind of event. One record counts once, however
 * often it is told.
 */
@Injectable({ providedIn: 'root' })
export class EventStateActions extends doorTo(tells(events)) {}
