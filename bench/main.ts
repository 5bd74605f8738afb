import './menu.bench';
