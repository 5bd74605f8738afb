/// <reference types="signalr" />

/** Its types describe what it adds to jQuery, not that it can be imported. */
declare module 'signalr' {}
