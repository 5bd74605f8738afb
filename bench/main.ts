import './menu.bench';
import './product.bench';
import './state.bench';
