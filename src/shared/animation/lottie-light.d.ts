/**
 * Gives the light player build the type of the full package's default export.
 */
declare module 'lottie-web/build/player/lottie_light.min.js' {
  export { default } from 'lottie-web';
}
