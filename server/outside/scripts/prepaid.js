/* global document, window */

// Plays the provider of a meal plan: it asks once, and has always enough.
window.prepaidProvider = {
  checkout: ({ total }, _line, pay) =>
    new Promise((resolve, reject) => {
      const question = document.createElement('dialog');
      const answer = (text, then) => {
        const button = document.createElement('button');
        button.textContent = text;
        button.onclick = () => {
          question.remove();
          then();
        };
        question.append(button);
      };
      answer(`Pay $${total.toFixed(2)} with your meal plan`, () =>
        pay({ transactionId: `plan-${Date.now()}`, description: 'Campus Meal Plan' }).then(resolve),
      );
      answer('Cancel', () => reject({ type: 'cancel' }));
      document.body.append(question);
      question.showModal();
    }),
  giveBack: async () => undefined,
};
