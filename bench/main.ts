import './menu.bench';
import './state.bench';
