import jQuery from 'jquery';

/** Plug-ins look for it at the window, so this file is imported before them. */
Object.assign(window, { jQuery });
