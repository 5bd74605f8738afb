import { libraryEnvironment } from '../config/environment';

// Test files share their modules: what one sets in the configuration must not reach the next.
const configuration = { ...libraryEnvironment };

afterEach(() => {
  Object.assign(libraryEnvironment, configuration);
});
