/* global document, window */

// Fake of Apple's sign-in script. It asks in a dialog over the page.
(() => {
  const { href } = new URL(document.currentScript.src);

  window.AppleID = {
    auth: {
      init() {},
      async signIn() {
        const { chooseUser } = await import(new URL('choose-user.js', href).href);
        const code = await chooseUser();
        if (!code) throw { error: 'popup_closed_by_user' };
        const claims = btoa(JSON.stringify({ sub: 'apple-1' }));
        return { authorization: { code, id_token: `e30.${claims}.` } };
      },
    },
  };
})();
