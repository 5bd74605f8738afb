import jQuery from 'jquery';

/** Plug-ins expect jQuery on `window`, so import this file before them. */
Object.assign(window, { jQuery });
