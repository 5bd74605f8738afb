/* global document, window */

// Fake of Google's sign-in script. Sign-in only works with the button that it draws.
(() => {
  const { href } = new URL(document.currentScript.src);
  let handOver;

  const id = {
    initialize: ({ callback }) => (handOver = callback),
    renderButton(place, { width }) {
      const button = document.createElement('button');
      Object.assign(button, { type: 'button', textContent: 'Sign in with Google' });
      button.style.cssText = `width: ${width}px; height: 40px; border: 1px solid #dadce0; border-radius: 20px; background: #fff`;
      button.onclick = async () => {
        const { chooseUser } = await import(new URL('choose-user.js', href).href);
        const credential = await chooseUser();
        if (credential) handOver({ credential });
      };
      place.replaceChildren(button);
    },
  };
  window.google = { ...window.google, accounts: { id } };
})();
